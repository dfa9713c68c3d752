import { GlobalPrompt } from '../core/global-prompt';
import { UNREADABLE } from '../framework/record-loader';
import { ui } from '../framework/ui/ui';

/** Why something that the user has asked for doesn't open, unless he reads it already. */
export function tellFailure(message = UNREADABLE): void {
  if (!GlobalPrompt.Instance.getIsShowing(message)) ui.alert(message);
}
