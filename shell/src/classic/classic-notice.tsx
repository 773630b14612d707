import './classic-notice.css';
import { localStore } from '@vandrel/core/stores';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { bilingual, LocaleService, useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { useState } from 'react';
import { goBackToClassic } from '../session/back-to-classic';
import type { Key } from './texts/en';

const CONTINUE_TO_CLASSIC = 'CONTINUE';
/** The key in the local storage that is true when the user doesn't want to see the notice again. */
const HIDE_BACK_TO_CLASSIC_DIALOG = 'vandrel.app.landing.shared.hideBackToClassicDialog';

class BackToClassicMessage extends VandrelMessage {
  static readonly CONTINUE = CONTINUE_TO_CLASSIC;
  constructor() {
    const actions = [
      { actionId: CONTINUE_TO_CLASSIC, actionName: 'qel.core.label.continue', isDefault: true },
    ];
    super(
      'BC101',
      'qel.landing.messages.BC101.text',
      'NOTIFICATION',
      actions,
      'qel.landing.messages.backToClassicAccess',
    );
  }
}

const texts = bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') });

let leaving: Promise<void> | undefined;
/**
 * Opens the older portal, after a notice that it will be switched off. A second call while the
 * notice is open has no effect.
 */
export function askToLeaveForClassic(): Promise<void> {
  leaving ??= leave().finally(() => {
    leaving = undefined;
  });
  return leaving;
}

async function leave(): Promise<void> {
  const isHidden = await localStore()
    .get(HIDE_BACK_TO_CLASSIC_DIALOG)
    .catch(() => false);
  if (isHidden !== true) {
    await inject(LocaleService).ready([texts]);
    const answer = await openDialog(Notice, new BackToClassicMessage(), {
      variant: 'info',
      showClose: true,
    });
    if (answer !== BackToClassicMessage.CONTINUE) return;
  }
  await goBackToClassic();
}

function Notice({
  data: { header, text: content, actions },
  hide,
}: DialogProps<BackToClassicMessage>) {
  const text = useText<Key>();
  const [isHidden, setIsHidden] = useState(false);
  const change = (isChecked: boolean) => {
    setIsHidden(isChecked);
    void localStore()
      .set(HIDE_BACK_TO_CLASSIC_DIALOG, isChecked)
      .catch(() => undefined);
  };
  const buttons = actions.map(({ actionId, actionName }) => (
    <QelButton key={actionId} kind="primary" text={actionName} onClick={() => hide(actionId)} />
  ));
  return (
    <DialogFrame title={header} actions={buttons}>
      <div className="classic-notice">
        <p>{text(content as Key)}</p>
        <QelCheck
          name="hide"
          label="qel.landing.backToClassic.hide"
          value={isHidden}
          onChange={change}
        />
      </div>
    </DialogFrame>
  );
}
