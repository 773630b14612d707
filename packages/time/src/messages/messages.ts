import { type MessageAction, VandrelMessage } from '@vandrel/framework/messages';

const { ERROR, NOTIFICATION, WARNING } = VandrelMessage.MESSAGE_STATUSES;
const mainButton = (actionId: string, actionName: string): MessageAction => ({
  actionId,
  actionName,
  isDefault: true,
});
const otherButton = (actionId: string, actionName: string): MessageAction => ({
  actionId,
  actionName,
  isDefault: false,
});

/** Shown after a punch that was saved with a warning. */
export class AddPunchWarningMessage extends VandrelMessage {
  static readonly OK = 'OK';
  constructor(text: string) {
    super('', text, WARNING, [mainButton(AddPunchWarningMessage.OK, 'qel.core.label.ok')]);
  }
}

export class AddPunchErrorMessage extends VandrelMessage {
  static readonly OK = 'OK';
  constructor(messageId: string, text: string) {
    super(messageId, text, ERROR, [mainButton(AddPunchErrorMessage.OK, 'qel.core.label.ok')]);
  }
}

/** The confirmation that an employee has to accept to approve a time card. */
export class ApproveAllMessage extends VandrelMessage {
  static readonly OK = 'app.time.employee.timecard.ack.ok';
  static readonly Cancel = 'app.time.employee.timecard.ack.cancel';
  constructor(text: string, okLabel = 'qel.core.label.ok') {
    const actions = [
      otherButton(ApproveAllMessage.Cancel, 'qel.core.label.cancel'),
      mainButton(ApproveAllMessage.OK, okLabel),
    ];
    super('', text, NOTIFICATION, actions, 'app.time.employee.timecard.ack.acknowledgement');
  }
}

/**
 * Shown when another user has changed the record. Nothing was saved, and the record is loaded
 * again.
 */
export class HashVarianceAlertPrompt extends VandrelMessage {
  static readonly RELOAD = 'RELOAD';
  constructor() {
    const prefix = 'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt';
    const actions = [mainButton(HashVarianceAlertPrompt.RELOAD, `${prefix}.action.button.label`)];
    super(undefined, `${prefix}.content`, WARNING, actions, `${prefix}.title`);
  }
}

export class YesNoMessage extends VandrelMessage {
  static readonly YES = 'YES';
  static readonly NO = 'NO';
  constructor(
    text: string,
    header: string,
    labels: { yes: string; no: string },
    { isError = false } = {},
  ) {
    const actions = [
      otherButton(YesNoMessage.NO, labels.no),
      mainButton(YesNoMessage.YES, labels.yes),
    ];
    super('', text, isError ? ERROR : NOTIFICATION, actions, header);
  }
}
