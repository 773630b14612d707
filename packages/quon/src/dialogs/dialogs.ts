import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import '@vandrel/zarnet/button';
import DOMPurify from 'dompurify';
import './dialogs.css';

export type DialogResult = 'primary' | 'secondary' | 'escape';

export interface SystemDialog {
  title: string;
  /** Markup of our own texts: names that are put into it are escaped by whoever puts them there. */
  body: string;
  primaryButtonText?: string;
  secondaryButtonText?: string;
  testid?: string;
  closeByEscape?: boolean;
}

const SYSTEM_DIALOG_RESULTS = { primary: 'primary', secondary: 'secondary', escape: 'escape' } as const;

const leaving = {
  en: {
    title: 'Leave without saving?',
    body: 'Your changes on this page haven’t been saved.',
    primaryButtonText: 'Stay',
    secondaryButtonText: 'Leave without saving',
    ok: 'OK',
  },
  es: {
    title: '¿Salir sin guardar?',
    body: 'Los cambios de esta página no se han guardado.',
    primaryButtonText: 'Quedarse',
    secondaryButtonText: 'Salir sin guardar',
    ok: 'Aceptar',
  },
};
const texts = () => (inject(LocaleService).getLocaleId() === 'es' ? leaving.es : leaving.en);

let ids = 0;

/** Asks one question over everything else. "primary" is the first button; without a choice the answer is "escape". */
function launchSystemDialog(dialog: SystemDialog & { type: 'info' | 'warning' | 'danger' | 'timeout' }): Promise<DialogResult> {
  const element = document.createElement('dialog');
  element.className = `quon-system-dialog ${dialog.type}`;
  element.setAttribute('aria-labelledby', `quon-dialog-${++ids}`);
  if (dialog.testid) element.dataset['testid'] = dialog.testid;
  const title = Object.assign(document.createElement('h2'), { id: `quon-dialog-${ids}`, textContent: dialog.title });
  const body = document.createElement('div');
  body.innerHTML = DOMPurify.sanitize(dialog.body);
  const actions = Object.assign(document.createElement('div'), { className: 'actions' });
  const button = (result: DialogResult, text: string, variant: string) => {
    const made = document.createElement('zrt-button');
    made.dataset['variant'] = variant;
    made.textContent = text;
    made.addEventListener('click', () => element.close(result));
    return made;
  };
  if (dialog.secondaryButtonText) actions.append(button('secondary', dialog.secondaryButtonText, 'tertiary'));
  actions.append(button('primary', dialog.primaryButtonText ?? texts().ok, 'primary'));
  element.append(title, body, actions);
  element.addEventListener('cancel', (event) => {
    if (dialog.closeByEscape === false) event.preventDefault();
  });
  document.body.append(element);
  element.showModal();
  return new Promise((resolve) => {
    element.addEventListener('close', () => {
      element.remove();
      resolve((element.returnValue || 'escape') as DialogResult);
    });
  });
}

const ofType = (type: 'info' | 'warning' | 'danger') => (dialog: SystemDialog) => launchSystemDialog({ ...dialog, type });

export const dialogs = {
  SYSTEM_DIALOG_RESULTS,
  launchSystemDialog,
  launchInfoDialog: ofType('info'),
  launchWarningDialog: ofType('warning'),
  launchDangerDialog: ofType('danger'),
  /** With its own buttons, "primary" stays and "secondary" leaves; with a caller's, the meaning is the caller's. */
  launchDirtyPrompt: (dialog: Partial<SystemDialog> = {}) =>
    launchSystemDialog({ ...texts(), closeByEscape: false, ...dialog, type: 'warning' }),
};
