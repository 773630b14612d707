import { isRefusal, type PortalError, ValidationError } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { measured } from '@vandrel/framework/measured';
import { VandrelMessage } from '@vandrel/framework/messages';
import { partition, uniqBy } from 'es-toolkit';
import {
  HoldClassification,
  type HoldPatch,
  isAmong,
  type ManagerMessage,
  type PayrollInfo,
  PayrollManagerMessageId,
  type PayrollManagerUser,
  payrollWideHoldTypes,
} from './records';
import { rethrowRemoteError, statusManagerService } from './remote';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export interface ChangedRow {
  uiId: string;
  payrollId?: number;
  holdTypeId?: number;
}
export type ShowMessages = (messages: readonly ManagerMessage[]) => void;

interface Operation {
  event: string;
  /** The name of the operation in analytics. " success" or " failed" is added to it. */
  status: string;
  failure: string;
  failureText: Key;
  payrolls: readonly PayrollInfo[];
  send(): Promise<{ payrollManagerMessages?: ManagerMessage[] }>;
  /** Returns the rows that the service reports as changed. */
  match(successes: readonly ManagerMessage[]): ChangedRow[];
  /** If true, the successful messages are shown as well when some changes fail. */
  showsAll?: boolean;
}

const logger = Logger.get('vandrel.payroll.statusManager');

export const failureMessageFor = (text: Key, payrolls: readonly PayrollInfo[]): ManagerMessage => ({
  _messageId: 'FAILED',
  severity: 'ERROR',
  title: textOf(text),
  description: [...new Set(payrolls.map(({ client }) => client.name))].join(', '),
});

/**
 * Sends a change of several payrolls, and shows for which companies it failed. Rejects if the whole
 * request failed.
 */
async function change(operation: Operation, show: ShowMessages): Promise<ChangedRow[] | undefined> {
  const { event, status, failure, failureText, payrolls, send, match, showsAll } = operation;
  const showFailure = (text: Key, failed: readonly PayrollInfo[]) =>
    show([failureMessageFor(text, failed)]);
  const record = { status: `${status} failed` };
  return measured(event, record, async () => {
    try {
      const { payrollManagerMessages: messages = [] } = await send();
      const [successes, others] = partition(
        messages,
        ({ _messageId }) => _messageId === PayrollManagerMessageId.SUCCESS,
      );
      const changedRows = match(successes);
      const changedIds = new Set(changedRows.map(({ uiId }) => uiId));
      const unchanged = payrolls.filter(({ uiId }) => !changedIds.has(uiId));
      // False if the service reports a success, but not for which payrolls.
      const isUnchangedKnown = changedRows.length > 0 || successes.length === 0;
      if (others.length > 0) show(showsAll ? messages : others);
      else if (unchanged.length > 0 && isUnchangedKnown)
        showFailure(messages.length > 0 ? failureText : 'psm.unknownFor', unchanged);
      if (successes.length === 0) return undefined;
      record.status = `${status} success`;
      return changedRows;
    } catch (error) {
      logger.error(failure, error);
      // If only the response was lost, the change may still have been made. The message then says
      // that the result isn't known.
      const isRefused = isRefusal((error as PortalError).causedBy);
      showFailure(isRefused ? failureText : 'psm.unknownFor', payrolls);
      throw error;
    }
  });
}

const payrollKeyOf = (accountNumber: string | undefined, payrollId: string | number | undefined) =>
  `${accountNumber}/${payrollId}`;

/** Reads the payroll's key out of a text like "clientAcctNbr=CA:00712345, payrollId=778". */
function payrollKeyIn({ text = '' }: ManagerMessage): string {
  const [, accountNumber, payrollId] = /clientAcctNbr=CA:(.{8}).*?payrollId=(.*)/.exec(text) ?? [];
  return payrollKeyOf(accountNumber, payrollId);
}

export const changedTimeDelays = (
  payrolls: readonly PayrollInfo[],
  successes: readonly ManagerMessage[],
): ChangedRow[] => {
  const changedKeys = new Set(successes.map(payrollKeyIn));
  const changedRows = payrolls.filter(({ client, payrollId }) =>
    changedKeys.has(payrollKeyOf(client.accountNumber, payrollId)),
  );
  return changedRows.map(({ uiId, payrollId }) => ({ uiId, payrollId }));
};

/** Finds the changed rows in texts like "clientPayrollHoldId=7, clientPayrollHoldId=8". */
export const changedHolds = (
  payrolls: readonly PayrollInfo[],
  successes: readonly ManagerMessage[],
): ChangedRow[] => {
  const changedIds = new Set(
    successes.flatMap(({ text = '' }) =>
      Array.from(text.matchAll(/clientPayrollHoldId=([^,]+)/g), ([, id]) => id),
    ),
  );
  const changedRows = payrolls.filter(({ hold }) => hold && changedIds.has(`${hold.id}`));
  return changedRows.map(({ uiId, payrollId, hold }) => ({
    uiId,
    holdTypeId: hold!.type?.id,
    payrollId,
  }));
};

/** A payroll with several holds has several rows. This keeps only one of them. */
const onePerPayroll = (payrolls: readonly PayrollInfo[]) =>
  uniqBy(payrolls, ({ client, payrollId }) => payrollKeyOf(client.accountNumber, payrollId));

/** Resolves with the changed rows, or with `undefined` if the service has changed none. */
const removeTimeDelays = (
  payrolls: readonly PayrollInfo[],
  { guid: userGuid }: PayrollManagerUser,
  show: ShowMessages,
) =>
  change(
    {
      event: 'Payroll Manager:Remove Payroll Time Delay',
      status: 'Remove time delay',
      failure: 'Failed to remove time delay for the Payroll',
      failureText: 'psm.timeDelayNotRemovedFor',
      payrolls,
      send: () => {
        const patchProcessingDatesRequestObjects = onePerPayroll(payrolls).map(
          ({ payrollId, client, payrollTimeDelayExpirationVersion: version }) => ({
            payrollId,
            clientAcctNumber: client.accountNumber,
            version,
          }),
        );
        return statusManagerService
          .removeTimeDelays({ userGuid }, { patchProcessingDatesRequestObjects })
          .catch(rethrowRemoteError('Failed to remove time delays'));
      },
      match: (successes) => changedTimeDelays(payrolls, successes),
      showsAll: true,
    },
    show,
  );

/** Resolves with the changed rows, or with `undefined` if the service has changed none. */
export const removeHolds = (
  payrolls: readonly PayrollInfo[],
  { guid: userGuid }: PayrollManagerUser,
  show: ShowMessages,
) =>
  change(
    {
      event: 'Payroll Manager:Remove Payroll Hold',
      status: 'Remove payroll hold',
      failure: 'Failed to remove the payroll holds: ',
      failureText: 'psm.holdNotRemovedFor',
      payrolls,
      send: () => {
        const patchHoldsRequestObjects = payrolls.flatMap((payroll) =>
          patchesOf(payroll, {
            operation: 'replace',
            attribute: 'active',
            value: false,
            isRiskHold: payroll.hold?.classification === HoldClassification.RISK,
          }),
        );
        return statusManagerService
          .changeHolds({ userGuid }, { patchHoldsRequestObjects })
          .catch(rethrowRemoteError('Failed to remove holds'));
      },
      match: (successes) => changedHolds(payrolls, successes),
    },
    show,
  );

export const removals = {
  removeHolds: { remove: removeHolds, done: 'psm.holdsRemoved' },
  removeTimeDelays: { remove: removeTimeDelays, done: 'psm.timeDelaysRemoved' },
} as const;
export type Removal = keyof typeof removals;

/**
 * Returns the rows that count as removed. Each row has its own hold, but all rows of a payroll
 * share one time delay.
 */
export const removedFrom = (removal: Removal, payrolls: readonly PayrollInfo[]) =>
  removal === 'removeHolds' ? payrolls : onePerPayroll(payrolls);

/** Resolves with the row's id, or with `undefined` if it failed. */
export async function putOnReviewHold(
  payroll: PayrollInfo,
  user: PayrollManagerUser,
  show: ShowMessages,
): Promise<string | undefined> {
  const { client, payPeriodId, uiId } = payroll;
  const holdKey = {
    userGuid: user.guid,
    accountNumber: client.accountNumber,
    payPeriodId,
    payrollHoldType: 'REVIEW',
  };
  const changing = change(
    {
      event: 'Payroll Manager:Put on Review Hold',
      status: 'Put on review hold',
      failure: 'Failed to add review hold',
      failureText: 'psm.reviewHoldNotAddedFor',
      payrolls: [payroll],
      send: () =>
        statusManagerService
          .addHold(holdKey)
          .catch(rethrowRemoteError('Failed to Create Payroll Holds')),
      match: (successes) => (successes.length > 0 ? [{ uiId }] : []),
    },
    show,
  );
  // The error has already been shown.
  const changedRows = await changing.catch(() => undefined);
  return changedRows?.[0]?.uiId;
}

const patchesOf = (
  { client, hold }: PayrollInfo,
  ...changes: Omit<HoldPatch, 'clientAcctNumber' | 'clientPayrollHoldId' | 'version'>[]
): HoldPatch[] =>
  hold
    ? changes.map((holdChange) => ({
        clientAcctNumber: client.accountNumber,
        clientPayrollHoldId: hold.id,
        version: hold.version,
        ...holdChange,
      }))
    : [];

export const buildHoldCommentPatches = (
  payroll: PayrollInfo,
  operation: HoldPatch['operation'],
  value: string,
  isCopiedToClient: boolean,
): HoldPatch[] => {
  const comment = { operation, attribute: 'holdText', value } as const;
  const commentForClient = { operation: 'replace', attribute: 'clientHoldText', value } as const;
  return isCopiedToClient
    ? patchesOf(payroll, comment, commentForClient)
    : patchesOf(payroll, comment);
};

/** `ADD_HOLD_EVENT`: a hold was added. `PENDING_STATUS_EVENT`: something else was changed. */
export type PayrollStatusEvent = 'ADD_HOLD_EVENT' | 'PENDING_STATUS_EVENT';

/**
 * True if a row is affected by a change that is being processed. The change may have been made from
 * another row of the same payroll.
 */
export function isAffectedByStatusEvent(
  details: readonly ChangedRow[],
  kind: PayrollStatusEvent,
  row: PayrollInfo,
): boolean {
  const { uiId, payrollId, hold } = row;
  const isOwn = details.some((detail) => detail.uiId === uiId);
  if (kind === 'ADD_HOLD_EVENT') return isOwn && !hold;
  if (isOwn) return true;
  const changesOfPayroll = details.filter((detail) => detail.payrollId === payrollId);
  if (!hold) return changesOfPayroll.length > 0;
  const type = hold.type?.id;
  return (
    isAmong(payrollWideHoldTypes, type) &&
    changesOfPayroll.some(({ holdTypeId }) => holdTypeId === type)
  );
}

/** Rejects with the service's own messages. */
export async function saveComment(
  patchHoldsRequestObjects: HoldPatch[],
  { guid: userGuid }: PayrollManagerUser,
): Promise<void> {
  const { payrollManagerMessages = [] } = await statusManagerService.changeHolds(
    { userGuid },
    { patchHoldsRequestObjects },
  );
  const refusals = payrollManagerMessages.filter(
    ({ _messageId }) => _messageId !== PayrollManagerMessageId.SUCCESS,
  );
  if (refusals.length === 0) return;
  const messages = refusals.map(
    ({ _messageId, title, summary }) =>
      new VandrelMessage(_messageId, summary ?? title ?? '', 'ERROR'),
  );
  throw Object.defineProperty(new ValidationError('The comment is refused.'), 'messageGroup', {
    value: { messages },
    writable: true,
  });
}
