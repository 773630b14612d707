import { type MessageAction, VandrelMessage } from '@vandrel/framework/messages';

const { ERROR, NOTIFICATION, WARNING } = VandrelMessage.MESSAGE_STATUSES;
const button = (actionId: string, actionName: string, isDefault = true): MessageAction => ({
  actionId,
  actionName,
  isDefault,
});

/** Shown after a punch that was saved with a warning. */
export class AddPunchWarningMessage extends VandrelMessage {
  static readonly OK = 'OK';
  constructor(text: string) {
    super('', text, WARNING, [button(AddPunchWarningMessage.OK, 'qel.core.label.ok')]);
  }
}

export class AddPunchErrorMessage extends VandrelMessage {
  static readonly OK = 'OK';
  constructor(messageId: string, text: string) {
    super(messageId, text, ERROR, [button(AddPunchErrorMessage.OK, 'qel.core.label.ok')]);
  }
}

/** The confirmation that an employee has to accept to approve a time card. */
export class ApproveAllMessage extends VandrelMessage {
  static readonly OK = 'app.time.employee.timecard.ack.ok';
  static readonly Cancel = 'app.time.employee.timecard.ack.cancel';
  constructor(text: string, okLabel = 'qel.core.label.ok') {
    const actions = [
      button(ApproveAllMessage.Cancel, 'qel.core.label.cancel', false),
      button(ApproveAllMessage.OK, okLabel),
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
    const area = 'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt';
    super(
      undefined,
      `${area}.content`,
      WARNING,
      [button(HashVarianceAlertPrompt.RELOAD, `${area}.action.button.label`)],
      `${area}.title`,
    );
  }
}

export class YesNoMessage extends VandrelMessage {
  static readonly YES = 'YES';
  static readonly NO = 'NO';
  constructor(text: string, header: string, labels: { yes: string; no: string }, isError = false) {
    const actions = [
      button(YesNoMessage.NO, labels.no, false),
      button(YesNoMessage.YES, labels.yes),
    ];
    super('', text, isError ? ERROR : NOTIFICATION, actions, header);
  }
}
