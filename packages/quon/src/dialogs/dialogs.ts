import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { isNil, omitBy } from 'es-toolkit';

export type DialogResult = 'primary' | 'secondary' | 'escape';

export interface SystemDialog {
  title: string;
  /** HTML. The caller must escape names and other user input in it. */
  body: string;
  primaryButtonText?: string;
  secondaryButtonText?: string;
  testid?: string;
  /** Whether Escape closes the dialog. True by default. */
  closeByEscape?: boolean;
}

export type SystemDialogType = 'info' | 'warning' | 'danger' | 'timeout';

const SYSTEM_DIALOG_RESULTS = {
  primary: 'primary',
  secondary: 'secondary',
  escape: 'escape',
} as const;

const actionsOf = (primary = 'qel.core.label.ok', secondary?: string) => [
  ...(secondary ? [{ actionId: 'secondary', actionName: secondary, isDefault: false }] : []),
  { actionId: 'primary', actionName: primary, isDefault: true },
];

/** The separate arguments. Callers can also pass one object instead. */
type SeparateArguments = [
  title: string,
  body?: string,
  primaryButtonText?: string,
  secondaryButtonText?: string,
  closeByEscape?: boolean,
];

/**
 * Returns the arguments as an object. Missing ones are left out, so that they don't replace default
 * values.
 */
function dialogOf<Dialog extends Partial<SystemDialog>>(
  args: [dialog: Dialog] | SeparateArguments,
): Dialog {
  const [title, body, primaryButtonText, secondaryButtonText, closeByEscape] = args;
  if (typeof title !== 'string') return title;
  return omitBy(
    { title, body, primaryButtonText, secondaryButtonText, closeByEscape },
    isNil,
  ) as Dialog;
}

async function ask(type: SystemDialogType, dialog: SystemDialog): Promise<DialogResult> {
  const {
    title,
    body = '',
    primaryButtonText,
    secondaryButtonText,
    testid,
    closeByEscape = true,
  } = dialog;
  const { closePromise } = inject(IVandrelDialogService).ask(
    {
      header: title,
      text: body,
      isMarkup: true,
      actions: actionsOf(primaryButtonText, secondaryButtonText),
      testId: testid,
    },
    { variant: type === 'timeout' ? 'warning' : type, closeByEscape },
  );
  const { value = 'escape' } = await closePromise;
  return value as DialogResult;
}

/**
 * Shows a dialog with one question above everything else. Resolves with "primary" for the first
 * button, and with "escape" if the user closes the dialog without a choice.
 */
const launchSystemDialog = (
  ...given:
    | [dialog: SystemDialog & { type: SystemDialogType }]
    | [type: SystemDialogType, ...SeparateArguments]
) => {
  const [first, ...others] = given;
  if (typeof first !== 'string') return ask(first.type, first);
  return ask(first, dialogOf(others as SeparateArguments));
};

const launcherOf =
  (type: SystemDialogType) =>
  (...given: [dialog: SystemDialog] | SeparateArguments) =>
    ask(type, dialogOf(given));

const unsaved = {
  title: 'qel.core.unsaved.header',
  body: 'qel.core.unsaved.text',
  primaryButtonText: 'qel.core.unsaved.stay',
  secondaryButtonText: 'qel.core.unsaved.leave',
};

export const dialogs = {
  SYSTEM_DIALOG_RESULTS,
  launchSystemDialog,
  launchInfoDialog: launcherOf('info'),
  launchWarningDialog: launcherOf('warning'),
  launchDangerDialog: launcherOf('danger'),
  /**
   * Asks whether to leave a page with unsaved changes. With the default buttons, "primary" means
   * stay and "secondary" means leave. With other buttons, the caller decides what they mean.
   */
  launchDirtyPrompt: (...given: [dialog?: Partial<SystemDialog>] | SeparateArguments) =>
    ask('warning', {
      ...unsaved,
      closeByEscape: false,
      ...dialogOf(given as [Partial<SystemDialog>]),
    }),
};
