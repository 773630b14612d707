import { lastNameFirst, standardFormatName } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { mustBeShown, type RemoteOperationError } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { messageArgsOf, messageTextOf, VandrelMessage } from '@vandrel/framework/messages';
import { agreedTo, showMessage } from '@vandrel/framework/notifications';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { taxCenter } from '../shared/client';
import { ensureSaved } from '../shared/ensure-saved';
import type { WorkerWithoutNumber } from '../shared/records';
import { ids } from './ids';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export const nameOf = ({
  displayFirstName,
  displayLastName,
  employeeId,
  weid,
}: WorkerWithoutNumber): string =>
  standardFormatName(displayFirstName, displayLastName) || (employeeId ?? weid);

export const listedNameOf = (worker: WorkerWithoutNumber): string =>
  lastNameFirst(worker.displayLastName, worker.displayFirstName) || nameOf(worker);

export const agreedToRemind = (worker: WorkerWithoutNumber): Promise<boolean> =>
  agreedTo({
    header: textOf('taxes.numbers.question', nameOf(worker)),
    text: 'taxes.numbers.questionText',
    yes: 'taxes.numbers.remind',
    args: nameOf(worker),
    status: 'INFORMATION',
    id: ids.question,
  });

/**
 * Returns the action that reminds a worker of their missing number. An error message contains the
 * worker's name.
 */
export const createReminderAction = () =>
  new Action(async (caid: string, worker: WorkerWithoutNumber) => {
    const name = nameOf(worker);
    try {
      await ensureSaved(
        () => taxCenter.remind({ caid, employeeId: worker.employeeId! }, { isOn: true }),
        () => isReminded(caid, worker),
        new IdempotentRequest({ isShared: true }),
      );
    } catch (error) {
      if (mustBeShown(error)) await tellFailure(error, name);
      return;
    }
    await toast(textOf('taxes.numbers.done', name));
  });

async function isReminded(caid: string, { weid }: WorkerWithoutNumber): Promise<boolean> {
  const workers = await taxCenter.withoutNumber({ caid });
  const worker = workers.find((one) => one.weid === weid);
  return worker?.isMissingSSNReminderOn === true;
}

function tellFailure(error: unknown, name: string) {
  Tracker.errors.log(error);
  const { text } = inject(LocaleService);
  const serviceMessage = (error as RemoteOperationError).messageGroup?.messages[0];
  const reason = serviceMessage
    ? text(messageTextOf(serviceMessage), messageArgsOf(serviceMessage))
    : text('taxes.numbers.failedText');
  const title = text('taxes.numbers.failed', [name]);
  return showMessage(new VandrelMessage(ids.failed, reason, 'ERROR', [], title));
}
