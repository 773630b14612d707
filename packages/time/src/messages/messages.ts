import { type MessageAction, VandrelMessage } from '@vandrel/framework/messages';

const { ERROR, NOTIFICATION, WARNING } = VandrelMessage.MESSAGE_STATUSES;
const button = (actionId: string, actionName: string, isDefault = true): MessageAction => ({ actionId, actionName, isDefault });

/** The punch is kept, but there is something to know about it. */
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

/** What an employee confirms who approves a time card. */
export class ApproveAllMessage extends VandrelMessage {
  static readonly OK = 'app.time.employee.timecard.ack.ok';
  static readonly Cancel = 'app.time.employee.timecard.ack.cancel';
  constructor(text: string, okLabel = 'qel.core.label.ok') {
    const actions = [button(ApproveAllMessage.Cancel, 'qel.core.label.cancel', false), button(ApproveAllMessage.OK, okLabel)];
    super('', text, NOTIFICATION, actions, 'app.time.employee.timecard.ack.acknowledgement');
  }
}

/** Somebody else has changed the record meanwhile: nothing was saved, and it is loaded anew. */
export class HashVarianceAlertPrompt extends VandrelMessage {
  static readonly RELOAD = 'RELOAD';
  constructor() {
    const area = 'vandrel.app.time.admin.dialogs.HashVarianceAlertPrompt';
    super(undefined, `${area}.content`, WARNING, [button(HashVarianceAlertPrompt.RELOAD, `${area}.action.button.label`)], `${area}.title`);
  }
}

export class YesNoMessage extends VandrelMessage {
  static readonly YES = 'YES';
  static readonly NO = 'NO';
  constructor(text: string, header: string, labels: { yes: string; no: string }, isError = false) {
    const actions = [button(YesNoMessage.NO, labels.no, false), button(YesNoMessage.YES, labels.yes)];
    super('', text, isError ? ERROR : NOTIFICATION, actions, header);
  }
}
