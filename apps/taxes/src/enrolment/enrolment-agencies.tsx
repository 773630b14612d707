import { useController } from '@vandrel/framework/controller';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Marked } from '@vandrel/framework/kit/marked';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { memo, useMemo, useState } from 'react';
import { TAX_AGENCIES_CHANGED, taxAgencies } from '../shared/agency-client';
import type { FiskonEnrolment, TaxAgency } from '../shared/agency-records';
import {
  activeAgencies,
  eligibleAgencies,
  enrolmentStatusIndicators,
  lacksNumber,
  matchingAgencies,
  nameOf,
} from './agencies';
import { useGuide } from './guide';
import { ids } from './ids';
import { useRelativeDayFormatter } from './relative-day-formatter';
import type { Key } from './texts/en';

/** The search field is hidden for up to this many agencies. */
const maxCountWithoutSearch = 5;

const createAgenciesLoad = () =>
  loadOnce((company) => taxAgencies.all({ caid: company!.caid }), {
    follows: TAX_AGENCIES_CHANGED,
  });

export function EnrolmentAgencies() {
  const { load } = useController(createAgenciesLoad);
  return (
    <>
      <PictureBanner
        icon="quon-i-money-transfer-01"
        title="taxes.payments.lead"
        text="taxes.payments.why"
        data-testid={ids.lead}
      />
      <QelLoad
        load={load}
        autoId={ids.content}
        partsId={ids.content}
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {(agencies) => <Agencies agencies={agencies} />}
      </QelLoad>
    </>
  );
}

function Agencies({ agencies }: { agencies: readonly TaxAgency[] }) {
  const text = useText<Key>();
  const [search, setSearch] = useState('');
  const [isOpen, setIsOpen] = useState(true);
  const lists = useMemo(
    () => ({ eligible: eligibleAgencies(agencies), active: activeAgencies(agencies) }),
    [agencies],
  );
  const canSearch = lists.eligible.length + lists.active.length > maxCountWithoutSearch;
  const foundCount = matchingAgencies([...lists.eligible, ...lists.active], search).length;
  const changeSearch = (typed: string) => {
    setSearch(typed);
    // Opens the collapsed group, so that search results are visible.
    setIsOpen(true);
  };
  return (
    <div className="quon-layout-macro-col-one">
      {canSearch && (
        <ZrtInputContainer className="taxes-payments-search">
          <input
            type="search"
            aria-label={text('taxes.payments.search')}
            placeholder={text('taxes.payments.search')}
            value={search}
            data-testid={ids.search}
            onChange={({ target }) => changeSearch(target.value)}
          />
        </ZrtInputContainer>
      )}
      <span className="sr-only" role="status">
        {search && text('taxes.payments.found', foundCount)}
      </span>
      <QelCard
        autoId={ids.eligible}
        header={text('taxes.payments.eligible', lists.eligible.length)}
        collapsible
        open={isOpen}
        onToggle={setIsOpen}
      >
        <Rows kind="eligible" all={lists.eligible} search={search} />
      </QelCard>
      <QelCard autoId={ids.active} header={text('taxes.payments.active', lists.active.length)}>
        <Rows kind="active" all={lists.active} search={search} />
      </QelCard>
    </div>
  );
}

interface RowsProps {
  kind: 'eligible' | 'active';
  all: readonly TaxAgency[];
  search: string;
}

function Rows({ kind, all, search }: RowsProps) {
  const shownAgencies = matchingAgencies(all, search);
  if (shownAgencies.length === 0) {
    const title: Key = all.length === 0 ? `taxes.payments.${kind}None` : 'taxes.payments.notFound';
    return <QelEmptyStateMessage title={title} description={`${title}Text`} />;
  }
  return (
    <QelCardList>
      {shownAgencies.map((agency) => (
        <AgencyRow
          key={agency.agencyId}
          agency={agency}
          search={search}
          autoId={`${ids[kind]}.entry`}
        />
      ))}
    </QelCardList>
  );
}

function AgencyRow({
  agency,
  search,
  autoId,
}: {
  agency: TaxAgency;
  search: string;
  autoId: string;
}) {
  const { steps } = useGuide();
  const { fiskon, taxpayerIdNumber } = agency;
  const id = `${autoId}.${agency.agencyId}`;
  const status =
    fiskon?.status === 'ACTIVE' && lacksNumber(agency)
      ? 'USER_ADMIN_ACTION_REQUIRED'
      : fiskon?.status;
  return (
    <QelRow
      className="taxes-payments-agency"
      autoId={id}
      onOpen={() => void steps.open(agency.agencyId)}
    >
      <span>
        <strong>
          <Marked text={nameOf(agency)} sought={search} />
        </strong>
        <small>{taxpayerIdNumber}</small>
      </span>
      <PaymentStatus
        status={status}
        activeDate={fiskon?.activeDate}
        autoId={status === 'ACTIVE' ? `${id}.activeDate` : `${autoId}.status.${agency.agencyName}`}
      />
      <QelIcon name="arrow-line-right" autoId={`${id}.rightArrowIconButton`} />
    </QelRow>
  );
}

/** Memoized, because it doesn't change while the user types a search. */
const PaymentStatus = memo(function PaymentStatus({
  status,
  activeDate,
  autoId,
}: FiskonEnrolment & { autoId: string }) {
  const text = useText<Key>();
  const formatDay = useRelativeDayFormatter();
  if (status === 'ACTIVE')
    return (
      activeDate && (
        <small data-testid={autoId}>{text('taxes.payments.since', formatDay(activeDate))}</small>
      )
    );
  const indicator = status && enrolmentStatusIndicators[status];
  return <QelStatusIndicator statusType={indicator?.type} text={indicator?.text} autoId={autoId} />;
});
