/*
 * Keeps an entry at the front of the queue until its popup closes, then drops it and opens the
 * next.
 */
#include "net/requests/PopupQueue.h"

#include "ui/stack/RvSceneManager.h"
#include "ui/stack/Screens.h"

void Net::ShowQueue(const Ptr<PopupDatas>& queue) {
  if (queue->Datas.empty()) return;
  const Ptr<PopupData> popup = queue->Datas.front();
  // An opening that was overtaken never tells that it has closed.
  RvSceneManager* stack = RvSceneManager::Instance();
  if (popup->isShow && stack && (stack->IsSceneActive(popup->sPopupName) || stack->m_IsBusy())) return;
  popup->isShow = true;
  Screens::PopUp(popup->sPopupName, popup->parms, {}, [queue, popup] {
    // Erased by pointer, not position, so changes to the queue meanwhile do no harm.
    std::erase(queue->Datas, popup);
    ShowQueue(queue);
  });
}
