import type { LinkedStructure } from '@vandrel/company/structure';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import type { OrgKey } from './texts/en';

type Companies = readonly LinkedStructure[];

export const openCompanies = (data: Companies) =>
  void inject(IVandrelDialogService).open({ view: CompaniesDialog, data, width: 480, closeByEscape: true, closeByDocument: true });

function CompaniesDialog({ data, hide }: DialogProps<Companies>) {
  const text = useText<OrgKey>();
  return (
    <DialogFrame title={text('entOrg.linked')} actions={<QelButton kind="primary" text="qel.core.label.close" onClick={() => hide()} />}>
      <p>{text('entOrg.linkedText')}</p>
      <QelRows className="org-companies">
        {data.map(({ qelCaid, clientName = qelCaid }) => (
          <li key={qelCaid}>{clientName}</li>
        ))}
      </QelRows>
    </DialogFrame>
  );
}
