import { openApp } from '@vandrel/framework/global-state';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { retirementApps } from '../../shared/codes';
import type { PlanCompany } from '../../shared/records';
import { ids } from '../ids';
import type { Key } from '../texts/en';
import type { Amendment } from './amendment';

interface ApprovalCardProps {
  amendment: Amendment;
  company: PlanCompany;
}

/** The form for the approval. The user has to enter their name. */
export const ApprovalCard = observer(function ApprovalCard({
  amendment,
  company,
}: ApprovalCardProps) {
  const text = useText<Key | 'qel.core.label.cancel'>();
  const { form, canApprove } = amendment;
  const cancel = (
    <ZrtButton
      id="aa-amendmend-cancel-button"
      className="qel-button"
      data-variant="tertiary"
      onClick={() => openApp(retirementApps.dashboard)}
    >
      {text('qel.core.label.cancel')}
    </ZrtButton>
  );
  return (
    <QelCard header="retirement.amendment.approval">
      {canApprove ? (
        <EditFields
          edit={form}
          className="retirement-amendment"
          autoId={ids.AMENDMENT_APPROVAL.APPROVAL}
          save="retirement.amendment.approve"
          actions={cancel}
        >
          {() => (
            <>
              <QelField
                {...form.field('approverName')}
                label="retirement.amendment.name"
                required
                error="retirement.amendment.nameMissing"
              />
              <QelCheck
                {...form.field('hasRead')}
                label={text('retirement.amendment.hasRead', company.companyName)}
                required
                error="retirement.amendment.notRead"
              />
            </>
          )}
        </EditFields>
      ) : (
        <p>{text('retirement.amendment.onlyRead')}</p>
      )}
    </QelCard>
  );
});
