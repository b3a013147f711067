/*
 * Sends letters to a small mail server on the loopback interface and checks what went over the
 * wire. The server answers one client on its own thread and records the bytes it reads, those
 * before the TLS handshake apart from those after it. Its self-signed certificate is written to a
 * file, which Letter hands to the client as the authority to trust. A test calls Send, then Wait,
 * and only then reads the records, because the thread writes them without a lock.
 */
#include "engine/device/Mail.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <openssl/ssl.h>
#include <openssl/x509v3.h>
#include <signal.h>
#include <sys/socket.h>
#include <unistd.h>

#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Format.h"

namespace {
/// A mail server for one letter, with a certificate of its own.
class MailServer {
 public:
  explicit MailServer(bool encrypts) : encrypts_(encrypts), context_(SSL_CTX_new(TLS_server_method())) {
    MakeCertificate();
    // The port is left at zero, so the system picks a free one; getsockname then tells which, and
    // tests that run side by side don't collide.
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(socket_, 1) != 0) std::abort();
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    // Started last, since the thread uses the listening socket and the certificate prepared above.
    thread_ = std::thread([this] {
      sigset_t brokenPipe;  // the client may hang up first
      sigemptyset(&brokenPipe);
      sigaddset(&brokenPipe, SIGPIPE);
      // SSL_write has no counterpart to MSG_NOSIGNAL, so the signal is blocked for this thread;
      // otherwise a write to a closed connection would end the whole test program.
      pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);
      peer_ = accept(socket_, nullptr, nullptr);
      if (peer_ >= 0) Talk();
      if (tls_) SSL_free(tls_);
      close(peer_);
    });
  }
  ~MailServer() {
    Wait();
    close(socket_);
    SSL_CTX_free(context_);
    Files::Delete(authorities);
  }
  void Wait() {
    // Wakes the thread if it still waits in accept because no client came. A conversation that was
    // already accepted goes on, and the join waits for its end.
    shutdown(socket_, SHUT_RDWR);
    if (thread_.joinable()) thread_.join();
  }

  int port = 0;
  std::string authorities = testing::TempDir() + "mail-server-" + std::to_string(getpid()) + ".pem";
  std::string clear, secret;  // what it heard before and after the encryption began

 private:
  void MakeCertificate() {
    EVP_PKEY* const key = EVP_EC_gen("P-256");
    X509* const certificate = X509_new();
    // Versions count from zero, so 2 means X.509 version 3, the first that may carry extensions
    // such as the host name below.
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* const name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    // Issuer and subject are the same, so the certificate vouches for itself and can serve as the
    // client's authority file.
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* const host = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost");
    X509_add_ext(certificate, host, -1);
    X509_EXTENSION_free(host);
    // Signing comes after all fields are set, because the signature covers them.
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(context_, certificate);
    SSL_CTX_use_PrivateKey(context_, key);
    BIO* const file = BIO_new_file(authorities.c_str(), "w");
    PEM_write_bio_X509(file, certificate);
    BIO_free(file);
    X509_free(certificate);
    EVP_PKEY_free(key);
  }
  void Say(const std::string& line) {
    const std::string text = line + "\r\n";
    if (tls_)
      SSL_write(tls_, text.data(), static_cast<int>(text.size()));
    else
      send(peer_, text.data(), text.size(), MSG_NOSIGNAL);
  }
  // Reads byte by byte so that nothing beyond the line is taken: after STARTTLS the next bytes
  // belong to the handshake. The line keeps its "\r\n", and false means that the connection ended,
  // though a partial line is recorded too.
  bool Hear(std::string& line) {
    line.clear();
    char c = 0;
    while ((tls_ ? SSL_read(tls_, &c, 1) : static_cast<int>(recv(peer_, &c, 1, 0))) == 1) {
      line += c;
      (tls_ ? secret : clear) += c;
      if (c == '\n') return true;
    }
    return false;
  }
  void Talk() {
    Say("220 localhost");
    for (std::string line; Hear(line);) {
      if (line.starts_with("EHLO")) {
        Say("250-localhost");
        // A server that encrypts offers the login only once TLS is up; one that doesn't offers it
        // in the clear, to tempt the client.
        Say(tls_ || !encrypts_ ? "250 AUTH PLAIN" : "250 STARTTLS");
      } else if (line.starts_with("STARTTLS")) {
        Say("220 go on");
        SSL* const tls = SSL_new(context_);
        SSL_set_fd(tls, peer_);
        // After a failed handshake tls_ stays null, so the thread has nothing more to free.
        if (SSL_accept(tls) != 1) {
          SSL_free(tls);
          return;
        }
        tls_ = tls;
      } else if (line.starts_with("AUTH PLAIN\r")) {
        // The client sent no credentials with the command and is asked for them. They come as a
        // line of their own, which ends in the last branch with "235 welcome".
        Say("334 ");
      } else if (line.starts_with("DATA")) {
        Say("354 go on");
        while (Hear(line) && line != ".\r\n") continue;
        Say("250 taken");
      } else if (line.starts_with("QUIT")) {
        Say("221 bye");
        return;
      } else {
        Say(line.starts_with("MAIL") || line.starts_with("RCPT") ? "250 fine" : "235 welcome");
      }
    }
  }

  bool encrypts_;
  SSL_CTX* context_;
  SSL* tls_ = nullptr;
  int socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  int peer_ = -1;
  std::thread thread_;
};

Mail Letter(const MailServer& server) {
  Mail mail;
  mail.server = "localhost";
  mail.port = server.port;
  mail.user = "user";
  mail.password = "password";
  mail.from = "game@example.com";
  mail.to = "team@example.com";
  mail.subject = "[Log] 한글";
  mail.body = "one\r\ntwo";
  // The first of the three times is the creation date: 1709210096 is 12:34:56 UTC on 29 February
  // 2024, which the encrypted letter must spell out.
  mail.attachment = {"log.txt", "the log", 1'709'210'096, 1'709'210'097, 1'709'210'098};
  mail.authorities = server.authorities;
  return mail;
}

TEST(Mail, GoesEncryptedWithItsAttachment) {
  MailServer server(true);
  std::string error;
  EXPECT_TRUE(Letter(server).Send(error)) << error;
  server.Wait();
  EXPECT_EQ(server.clear.find("AUTH"), std::string::npos);
  // The length 14 is given because the login begins with a zero byte, where a plain C string would
  // end: 1 + 4 + 1 + 8 bytes.
  for (const std::string& part :
       {ToBase64(std::string_view("\0user\0password", 14)), std::string("MAIL FROM:<game@example.com>"),
        std::string("RCPT TO:<team@example.com>"),
        "Subject: =?UTF-8?B?" + ToBase64("[Log] 한글") + "?=", ToBase64("one\r\ntwo"), ToBase64("the log"),
        std::string("attachment; filename=\"log.txt\"; creation-date=\"Thu, 29 Feb 2024 12:34:56 +0000\"")})
    EXPECT_NE(server.secret.find(part), std::string::npos) << part << " in\n" << server.secret;
}

TEST(Mail, NeverLogsInWithoutEncryptionOrToAStranger) {
  std::string error;
  {
    MailServer open(false);
    EXPECT_FALSE(Letter(open).Send(error));
    open.Wait();
    EXPECT_EQ(open.clear.find("AUTH PLAIN "), std::string::npos);
  }
  MailServer stranger(true);
  Mail mail = Letter(stranger);
  // The client no longer knows the server's own certificate as an authority, so the handshake must
  // fail, with nothing heard after it.
  mail.authorities.clear();
  EXPECT_FALSE(mail.Send(error));
  EXPECT_NE(error.find("certificate"), std::string::npos) << error;
  stranger.Wait();
  EXPECT_EQ(stranger.secret, "");
}

TEST(Mail, RefusesForgedAddresses) {
  MailServer server(true);
  std::string error;
  Mail mail = Letter(server);
  // Put between the angle brackets of a RCPT line, this would become two commands and add a second
  // recipient.
  mail.to = "a@b>\r\nRCPT TO:<c@d";
  EXPECT_FALSE(mail.Send(error));
  mail = Letter(server);
  mail.server = "localhost/x";
  EXPECT_FALSE(mail.Send(error));
}
}  // namespace
