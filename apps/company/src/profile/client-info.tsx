import { type ClientInformation, companyProfile, PROFILE_CHANGED } from '@vandrel/company/profile';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { isAppAvailable } from '@vandrel/framework/global-state';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { useState } from 'react';
import type { Key } from '../texts/en';
import { openEdit } from './edit-page-controller';
import { ProfileFact } from './profile-fact';

/** Shows the firm's own record of a client. Only for staff. */
export function ClientInfo({ canEdit }: { canEdit?: boolean }) {
  const text = useText<Key>();
  const { load } = useController(() =>
    loadOnce(({ caid }: ClientSelectionItem) => companyProfile.clientInformation({ caid }), {
      follows: PROFILE_CHANGED,
    }),
  );
  return (
    <QelCard
      autoId="ClientInfoApp"
      header="company.client.title"
      description="company.client.internal"
      headerActions={
        canEdit &&
        isAppAvailable('ClientInfoEdit') && (
          <QelButton kind="tertiary" size="small" onClick={() => openEdit('ClientInfoEdit')}>
            {text('company.profile.edit')}
            <span className="sr-only"> {text('company.client.title')}</span>
          </QelButton>
        )
      }
    >
      <QelLoad
        load={load}
        header="company.client.failed"
        maxRetries={3}
        skeleton={<QelSkeleton rows={6} />}
      >
        {(information) => <Information {...information} />}
      </QelLoad>
    </QelCard>
  );
}

function Information(information: ClientInformation) {
  const text = useText<Key>();
  const { payrollNumber, businessIds = [], isReloaded, reloadPredecessors = [] } = information;
  return (
    <Facts>
      <ProfileFact label="company.client.clientType">{information.clientType}</ProfileFact>
      <ProfileFact label="company.client.payrollNumber">
        {payrollNumber && <CopiedNumber number={payrollNumber} />}
      </ProfileFact>
      <ProfileFact label="company.client.businessIds">
        {businessIds.length > 0 &&
          businessIds.map(({ name, value }) => (
            <div key={`${name} ${value}`}>
              {name}: {value}
            </div>
          ))}
      </ProfileFact>
      <ProfileFact label="company.client.revenueLocationNumber">
        {information.revenueLocationNumber}
      </ProfileFact>
      <ProfileFact label="company.client.branchLocation">{information.branchLocation}</ProfileFact>
      <ProfileFact label="company.client.payCluster">{information.payCluster}</ProfileFact>
      <ProfileFact label="company.client.serviceModelType">
        {information.serviceModelType}
      </ProfileFact>
      <ProfileFact label="company.client.classificationType">
        {information.classificationType}
      </ProfileFact>
      <ProfileFact label="company.client.migratedFrom">{information.migratedFrom}</ProfileFact>
      <ProfileFact label="company.client.customerSupportLevel">
        {information.customerSupportLevel}
      </ProfileFact>
      <ProfileFact label="company.client.isReloaded">
        {isReloaded !== undefined &&
          text(isReloaded ? 'company.profile.yes' : 'company.profile.no')}
      </ProfileFact>
      {reloadPredecessors.length > 0 && (
        <ProfileFact label="company.client.predecessors">
          <Predecessors numbers={reloadPredecessors} />
        </ProfileFact>
      )}
    </Facts>
  );
}

/** The number of entries that are shown at first. */
const shownAtFirst = 2;

function Predecessors({ numbers }: { numbers: readonly string[] }) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(false);
  const hiddenCount = numbers.length - shownAtFirst;
  return (
    <>
      {numbers.slice(0, isOpen ? undefined : shownAtFirst).map((number) => (
        <div key={number}>{number}</div>
      ))}
      {hiddenCount > 0 && (
        <QelButton
          kind="tertiary"
          size="small"
          className="company-client-more"
          onClick={() => setIsOpen(!isOpen)}
        >
          {isOpen ? text('company.client.less') : text('company.client.more', hiddenCount)}
        </QelButton>
      )}
    </>
  );
}

function CopiedNumber({ number }: { number: string }) {
  const text = useText<Key>();
  const [hasFailed, setHasFailed] = useState(false);
  const copy = async () => {
    try {
      await navigator.clipboard.writeText(number);
      await toast('company.client.copied');
    } catch (error) {
      Tracker.errors.log(error);
      setHasFailed(true);
    }
  };
  return (
    <>
      <span className="company-client-number">
        {number}
        <ZrtTooltip>
          <ZrtButton
            slot="trigger"
            className="qel-button"
            data-variant="tertiary"
            data-size="small"
            disabled={hasFailed}
            onClick={() => void copy()}
          >
            {text('company.client.copy')}
            <span className="sr-only"> {text('company.client.payrollNumber')}</span>
          </ZrtButton>
          {text('company.client.copy.tip')}
        </ZrtTooltip>
      </span>
      {hasFailed && (
        <QelAlert
          status="WARNING"
          header="company.client.notCopied"
          text="company.client.notCopiedText"
        />
      )}
    </>
  );
}
