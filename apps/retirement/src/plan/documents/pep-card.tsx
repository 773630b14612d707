import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import type { PlanDocuments } from '../../shared/plan-records';
import { ids } from '../ids';
import type { Key } from '../texts/en';

const id = ids.DOCS_AND_FORMS.PEP_NOTIFICATION;

type PepNotification = NonNullable<PlanDocuments['pepNotification']>;

function EmployeesDialog({
  data: { description, employees = [] },
  hide,
}: DialogProps<PepNotification, void>) {
  const text = useText<Key>();
  return (
    <DialogFrame
      testId={id.MODAL.CONTAINER}
      title={
        <span data-testid={id.MODAL.HEADER}>
          {text('retirement.docsAndForms.popNotificationCard.modal.header')}
        </span>
      }
      actions={
        <QelButton
          kind="primary"
          autoId={id.MODAL.BUTTON}
          text="retirement.docsAndForms.popNotificationCard.modal.button"
          onClick={() => hide()}
        />
      }
    >
      {description && <p data-testid={id.MODAL.DESCRIPTION}>{description}</p>}
      <ul data-testid={id.MODAL.LIST}>
        {employees.map((employee, index) => (
          <li key={index}>{employee}</li>
        ))}
      </ul>
    </DialogFrame>
  );
}

/** For a pooled plan: shows which employees still have to be informed. */
export function PepCard({ notification }: { notification: PepNotification }) {
  const open = () => void openDialog(EmployeesDialog, notification, { showClose: true });
  return (
    <PictureBanner
      icon="quon-i-people-people-01"
      title="retirement.docsAndForms.popNotificationCard"
      text="retirement.docsAndForms.popNotificationCard.text"
      data-testid={id.CARD}
    >
      <QelButton text="retirement.docsAndForms.popNotificationCard.open" onClick={open} />
    </PictureBanner>
  );
}
