import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';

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

/** Asks one question over everything else. "primary" is the first button; without a choice the answer is "escape". */
async function launchSystemDialog(dialog: SystemDialog & { type: SystemDialogType }): Promise<DialogResult> {
  const { title, body, primaryButtonText, secondaryButtonText, testid, type, closeByEscape = true } = dialog;
  const { closePromise } = inject(IVandrelDialogService).ask(
    { header: title, text: body, isMarkup: true, actions: actions(primaryButtonText, secondaryButtonText), testId: testid },
    { variant: type === 'timeout' ? 'warning' : type, closeByEscape },
  );
  const { value = 'escape' } = await closePromise;
  return value as DialogResult;
}

const ofType = (type: SystemDialogType) => (dialog: SystemDialog) => launchSystemDialog({ ...dialog, type });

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
  launchDirtyPrompt: (dialog: Partial<SystemDialog> = {}) =>
    launchSystemDialog({ ...unsaved, closeByEscape: false, ...dialog, type: 'warning' }),
};
