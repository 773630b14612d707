import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { StructureAccess } from './structure-access';
import type { OrgKey } from './texts/en';

export const openCompaniesDialog = (data: StructureAccess) =>
  void openDialog(CompaniesDialog, data, { width: 480, closeByDocument: true });

function CompaniesDialog({ data, hide }: DialogProps<StructureAccess>) {
  const text = useText<OrgKey>();
  return (
    <DialogFrame
      title="entOrg.linked"
      actions={<QelButton kind="primary" text="qel.core.label.close" onClick={() => hide()} />}
    >
      {data.canChange && <p>{text('entOrg.linkedText')}</p>}
      <QelCardList className="org-companies">
        {data.companies.map(({ qelCaid, clientName = qelCaid }) => (
          <li key={qelCaid}>{clientName}</li>
        ))}
      </QelCardList>
    </DialogFrame>
  );
}
