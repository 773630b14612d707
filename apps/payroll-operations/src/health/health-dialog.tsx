import './health.css';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Key } from './texts/en';

interface Button<Id extends string> {
  id: Id;
  label: Key;
  kind: 'primary' | 'secondary';
}
interface HealthMessage<Id extends string> {
  icon: string;
  autoId: string;
  title: Key;
  description: Key;
  /** Shown in the footer. The primary button is last. */
  buttons: readonly Button<Id>[];
}

function HealthDialog({ data, hide }: DialogProps<HealthMessage<string>, string>) {
  const text = useText<Key>();
  const { icon, autoId, title, description, buttons } = data;
  return (
    <DialogFrame
      title={title}
      actions={buttons.map(({ id, label, kind }) => (
        <ZrtButton
          key={id}
          data-variant={kind}
          data-autofocus={kind === 'primary'}
          data-vndlautoid={`${autoId}.${id}`}
          onClick={() => hide(id)}
        >
          {text(label)}
        </ZrtButton>
      ))}
    >
      <div className="health-dialog">
        <QelIcon name={icon} />
        <p>{text(description)}</p>
      </div>
    </DialogFrame>
  );
}

/**
 * Resolves with the id of the pressed button, or with `undefined` if the dialog was closed without
 * one.
 */
export async function showHealthDialog<const Id extends string>(
  message: HealthMessage<Id>,
): Promise<Id | undefined> {
  const pressed = await openDialog(HealthDialog, message, { showClose: true });
  return message.buttons.find(({ id }) => id === pressed)?.id;
}

export const showNoAccess = () =>
  showHealthDialog({
    icon: 'lock-locked',
    autoId: 'noAccess',
    title: 'health.noAccessDialog.title',
    description: 'health.noAccessDialog.text',
    buttons: [{ id: 'close', label: 'health.close', kind: 'primary' }],
  });
