import { useAction } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { mapValues } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../shared/codes';
import type { EmployerContribution } from '../shared/contribution-records';
import { RetirementPageFrame } from '../shared/page-frame';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { asListColumns, TypedCard, type TypedColumns } from '../shared/typed-columns';
import {
  actionFor,
  allocationStatusMap,
  CONTRIBUTIONS_CHANGED,
  type ContributionPageContext,
  getDisplayContributionType,
  loadContributions,
  typeTexts,
} from './contributions';
import { exportContributions } from './export';
import { ids } from './ids';
import { formatPeriod } from './periods';
import type { Key } from './texts/en';

const id = ids.PLAN_INFO.ER_CONTRIBUTIONS;

/** The page with the employer's contributions, except for those that come with payrolls. */
export function ERContributionsApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.contributions}>
      {({ company }) => (
        <>
          <Offer company={company} />
          <Contributions company={company} />
        </>
      )}
    </RetirementPageFrame>
  );
}

function Offer({ company }: { company: PlanCompany }) {
  const mayMake =
    can(company, rels.makeContribution) && isAppAvailable(retirementApps.profitSharing);
  return (
    <PictureBanner
      icon="quon-i-money-piggybank-01"
      title="retirement.erContributions.banner"
      text={
        mayMake
          ? 'retirement.erContributions.banner.make'
          : 'retirement.erContributions.banner.text'
      }
    >
      {mayMake && (
        <QelButton
          kind="primary"
          text="retirement.erContributions.make"
          autoId={id.MAKE}
          onClick={() => openApp(retirementApps.profitSharing)}
        />
      )}
    </PictureBanner>
  );
}

interface RowProps {
  row: EmployerContribution;
}

function Name({ row }: RowProps) {
  return <span className="qel-list-name">{getDisplayContributionType(row.type)}</span>;
}

const Actions = ({ row }: RowProps) => {
  const text = useText<Key>();
  const action = isAppAvailable(retirementApps.contribution) ? actionFor(row) : undefined;
  const { contributionId, type, beginDate, endDate } = row;
  const open = () =>
    openApp(retirementApps.contribution, {
      contributionId,
      type,
      beginDate,
      endDate,
    } satisfies ContributionPageContext);
  const mayChange = can(row, rels.changeContribution);
  const name = `${getDisplayContributionType(type)}, ${formatPeriod(row)}`;
  if (action === 'view')
    return (
      <QelRowMenu
        label={text('retirement.erContributions.three.dots.menu.title', name)}
        autoId={id.TRIPLE_DOTS}
        options={() => [
          {
            text: 'retirement.erContributions.flyout.viewDetails',
            autoId: id.FLYOUT_VIEW_DETAILS,
            onClick: open,
          },
        ]}
      />
    );
  if (action !== 'manage') return null;
  return (
    <ZrtButton role="link" data-testid={id.MANAGE_BUTTON} onClick={open}>
      {text(
        mayChange
          ? 'retirement.erContributions.actions.manage'
          : 'retirement.erContributions.flyout.viewDetails',
      )}{' '}
      <span className="sr-only">{name}</span>
    </ZrtButton>
  );
};

const columns = {
  achDate: { text: 'retirement.erContributions.achDate', type: 'dateCell', sort: 'desc' },
  total: { text: 'retirement.erContributions.total', type: 'currencyCell', sort: 'desc' },
  status: {
    text: 'retirement.erContributions.status',
    type: 'statusCell',
    sort: 'asc',
    texts: mapValues(allocationStatusMap, ({ name }) => name),
    looks: mapValues(allocationStatusMap, ({ look }) => look),
  },
} as const satisfies TypedColumns<EmployerContribution>;

function Period({ row }: RowProps) {
  return formatPeriod(row) || '--';
}

const listFor = (company: PlanCompany) =>
  list<EmployerContribution>()({
    key: ({ contributionId }) => contributionId,
    subject: () => company.companyId,
    load: () => loadContributions(company),
    columns: {
      type: {
        text: 'retirement.erContributions.type',
        sort: 'asc',
        texts: typeTexts,
        search: true,
        draw: Name,
      },
      endDate: { text: 'retirement.erContributions.period', sort: 'desc', draw: Period },
      period: {
        text: 'retirement.erContributions.period',
        search: true,
        hidden: true,
        value: formatPeriod,
      },
      ...asListColumns(columns),
      actions: {
        text: 'retirement.erContributions.actions',
        hasTools: true,
        value: () => undefined,
        draw: Actions,
      },
    },
    filters: { type: optionsFilter(typeTexts), status: optionsFilter(columns.status.texts) },
    sortedBy: 'endDate',
    size: 10,
    remember: 'retirement.contributions',
    follows: CONTRIBUTIONS_CHANGED,
  });

const Contributions = observer(function Contributions({ company }: { company: PlanCompany }) {
  const text = useText<Key>();
  const contributions = useController(() => listFor(company));
  const exporting = useAction(() => exportContributions(company, contributions.tickable));
  return (
    <section className="retirement-part">
      <div className="retirement-contributions-head">
        <h2>{text('retirement.erContributions')}</h2>
        {contributions.tickable.length > 0 && (
          <QelButton
            kind="tertiary"
            text="retirement.erContributions.export"
            autoId={id.EXPORT}
            loading={exporting.isRunning}
            onClick={() => void exporting.run()}
          />
        )}
      </div>
      <QelList
        list={contributions}
        label="retirement.erContributions"
        autoId={id.TABLE}
        narrowRow={(row) => (
          <TypedCard row={row} columns={columns} actions={<Actions row={row} />}>
            <span>
              <Name row={row} /> <Period row={row} />
            </span>
          </TypedCard>
        )}
        empty={
          <QelEmptyStateMessage
            icon="quon-i-money-piggybank-01"
            title="retirement.erContributions.none"
            description="retirement.erContributions.noneText"
          />
        }
      />
    </section>
  );
});
