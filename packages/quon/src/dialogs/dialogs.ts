import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { isNil, omitBy } from 'es-toolkit';

export type DialogResult = 'primary' | 'secondary' | 'escape';

export interface SystemDialog {
  title: string;
  /** Markup of our own texts: names that are put into it are escaped by whoever puts them there. */
  body: string;
  primaryButtonText?: string;
  secondaryButtonText?: string;
  testid?: string;
  /** Unless this is false, Escape closes it. */
  closeByEscape?: boolean;
}

export type SystemDialogType = 'info' | 'warning' | 'danger' | 'timeout';

const SYSTEM_DIALOG_RESULTS = { primary: 'primary', secondary: 'secondary', escape: 'escape' } as const;

const actions = (primary = 'qel.core.label.ok', secondary?: string) => [
  ...(secondary ? [{ actionId: 'secondary', actionName: secondary, isDefault: false }] : []),
  { actionId: 'primary', actionName: primary, isDefault: true },
];

/** Hosts hand over one record, or its members one by one. */
type InOrder = [title: string, body?: string, primaryButtonText?: string, secondaryButtonText?: string, closeByEscape?: boolean];

/** What is left out of them is not there, so that it can’t take the place of anything usual. */
function dialogIn<Dialog extends Partial<SystemDialog>>(given: [dialog: Dialog] | InOrder): Dialog {
  const [title, body, primaryButtonText, secondaryButtonText, closeByEscape] = given;
  if (typeof title !== 'string') return title;
  return omitBy({ title, body, primaryButtonText, secondaryButtonText, closeByEscape }, isNil) as Dialog;
}

async function ask(type: SystemDialogType, dialog: SystemDialog): Promise<DialogResult> {
  const { title, body = '', primaryButtonText, secondaryButtonText, testid, closeByEscape = true } = dialog;
  const { closePromise } = inject(IVandrelDialogService).ask(
    { header: title, text: body, isMarkup: true, actions: actions(primaryButtonText, secondaryButtonText), testId: testid },
    { variant: type === 'timeout' ? 'warning' : type, closeByEscape },
  );
  const { value = 'escape' } = await closePromise;
  return value as DialogResult;
}

/** Asks one question over everything else. "primary" is the first button; without a choice the answer is "escape". */
const launchSystemDialog = (...given: [dialog: SystemDialog & { type: SystemDialogType }] | [type: SystemDialogType, ...InOrder]) => {
  const [first, ...others] = given;
  return typeof first === 'string' ? ask(first, dialogIn(others as InOrder)) : ask(first.type, first);
};

const ofType =
  (type: SystemDialogType) =>
  (...given: [dialog: SystemDialog] | InOrder) =>
    ask(type, dialogIn(given));

const unsaved = {
  title: 'qel.core.unsaved.header',
  body: 'qel.core.unsaved.text',
  primaryButtonText: 'qel.core.unsaved.stay',
  secondaryButtonText: 'qel.core.unsaved.leave',
};

export const dialogs = {
  SYSTEM_DIALOG_RESULTS,
  launchSystemDialog,
  launchInfoDialog: ofType('info'),
  launchWarningDialog: ofType('warning'),
  launchDangerDialog: ofType('danger'),
  /** With its own buttons, "primary" stays and "secondary" leaves; with a caller's, the meaning is the caller's. */
  launchDirtyPrompt: (...given: [dialog?: Partial<SystemDialog>] | InOrder) =>
    ask('warning', { ...unsaved, closeByEscape: false, ...dialogIn(given as [Partial<SystemDialog>]) }),
};
