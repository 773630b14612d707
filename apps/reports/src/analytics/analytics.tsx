import '../parts/reports.css';
import './analytics.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { type ChartRow, QelChart } from '@vandrel/framework/kit/chart';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { Load, loadOnce } from '@vandrel/framework/load';
import { translator, useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { usePlace } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { ReportLibrary } from '../data/library';
import { type ReportsStage, useStage } from '../stage/stage';
import type { Key } from '../texts/en';
import {
  loadChartRows,
  loadCommonStatus,
  loadPeopleFigures,
  type MeasureId,
  measureIn,
  measures,
} from './figures';
import { loadSubjects, type Subject } from './subjects';

const textOf = translator<Key>();

/** The companies or the group that the analytics show. */
class SubjectController {
  subject: Subject;
  readonly subjects: Load<Subject[]>;

  constructor({ companies, caids, analyzedCaids = caids }: ReportsStage) {
    const offered = isStaff() ? companies : UserInfoHelper.helper.getAllClients();
    const analyzed = offered.filter(({ caid }) => analyzedCaids.includes(caid));
    const name =
      analyzed.length > 1 ? textOf('reports.companies', analyzed.length) : analyzed[0]?.displayName;
    this.subject = { id: '', name: name ?? '', caids: analyzedCaids };
    this.subjects = new Load(() => loadSubjects(offered));
    observed(this);
  }

  connect() {
    void this.subjects.clearAndLoad().then(() => {
      // The list can contain the same companies under another name.
      const same = this.subjects.value?.find(({ caids }) => isEqual(caids, this.subject.caids));
      if (same) this.choose(same);
    });
    return this.subjects.end;
  }
  choose(subject: Subject) {
    this.subject = subject;
  }
}

interface FrameProps {
  title: Key | (string & {});
  children(caids: readonly string[]): ReactNode;
}

const AnalyticsFrame = observer(function AnalyticsFrame({ title, children }: FrameProps) {
  const stage = useStage();
  const controller = useController(() => new SubjectController(stage));
  const { subject, subjects } = controller;
  const options = (subjects.value ?? []).map(({ id, name }) => ({ id, displayName: name }));
  const hasChoice = options.length > 1;
  const choose = (id: unknown) => {
    const chosen = subjects.value?.find((one) => one.id === id);
    if (chosen) controller.choose(chosen);
  };
  return (
    <>
      <QelUnifiedHeader
        titleKey={title}
        breadcrumb={<QelBackLink otherwise={{ title: 'reports.title', open: stage.openLibrary }} />}
        actions={
          hasChoice && (
            <QelOptionSelector
              header="reports.analytics.subject"
              options={options}
              value={[{ id: subject.id, displayName: subject.name }]}
              onApply={([chosen]) => choose(chosen?.id)}
            />
          )
        }
        information={!hasChoice && subject.name}
      />
      {/* The key drops data of the former companies that is still loading. */}
      <OnceReady key={subject.caids.join()} caids={subject.caids}>
        {children(subject.caids)}
      </OnceReady>
    </>
  );
});

interface CompaniesProps {
  caids: readonly string[];
}

/**
 * Shows its children once the data of all companies is ready. For new companies, that takes some
 * days. If the user has no access, it shows a message.
 */
function OnceReady({ caids, children }: CompaniesProps & { children: ReactNode }) {
  const { load } = useController(() => loadOnce(() => loadCommonStatus(caids)));
  return (
    <QelLoad load={load}>
      {(status) =>
        status === 'ready' ? (
          <div className="reports-analytics">{children}</div>
        ) : (
          <QelEmptyStateMessage
            icon="chart-line"
            title={`reports.analytics.${status}`}
            description={`reports.analytics.${status}Text`}
          />
        )
      }
    </QelLoad>
  );
}

/** Uses the American format in Spanish as well, as all numbers in the portal do. */
const formatShare = new Intl.NumberFormat('en-US', { style: 'percent', maximumFractionDigits: 1 })
  .format;

function MainFigures({ caids }: CompaniesProps) {
  const { load } = useController(() => loadOnce(() => loadPeopleFigures(caids)));
  return (
    <QelLoad load={load}>
      {({ headcount, turnover, age }) => (
        <KeyFigures>
          <KeyFigure label="reports.analytics.people">{headcount}</KeyFigure>
          <KeyFigure label="reports.analytics.left">
            {turnover !== undefined && formatShare(turnover)}
          </KeyFigure>
          <KeyFigure label="reports.analytics.averageAge">
            {age !== undefined && Math.round(age)}
          </KeyFigure>
        </KeyFigures>
      )}
    </QelLoad>
  );
}

/** A chart of the measure that the user selects. */
function Explorer({ caids, first }: CompaniesProps & { first: MeasureId }) {
  const text = useText<Key>();
  const [id, setId] = useState(first);
  return (
    <QelCard
      header={measures[id].text}
      headerActions={
        <ZrtInputContainer>
          <select
            aria-label={text('reports.analytics.measure')}
            value={id}
            onChange={({ target }) => setId(target.value as MeasureId)}
          >
            {Object.entries(measures).map(([name, measure]) => (
              <option key={name} value={name}>
                {text(measure.text)}
              </option>
            ))}
          </select>
        </ZrtInputContainer>
      }
    >
      <MeasureChart key={id} id={id} caids={caids} />
    </QelCard>
  );
}

function MeasureChart({ id, caids }: CompaniesProps & { id: MeasureId }) {
  const text = useText<Key>();
  const { load } = useController(() =>
    loadOnce(() => loadChartRows(id, caids, text('reports.analytics.unknown'))),
  );
  const label = text(measures[id].text);
  const isShare = id === 'turnover';
  // The axis shows only whole numbers, so a share such as 0.04 would look like zero. It is drawn in
  // percent instead.
  const inPercent = (row: ChartRow) => ({ ...row, values: row.values.map((value) => value * 100) });
  return (
    <QelLoad load={load}>
      {(rows) =>
        rows.length > 0 ? (
          <QelChart
            kind={measures[id].kind}
            label={label}
            rows={isShare ? rows.map(inPercent) : rows}
            series={[text(isShare ? 'reports.analytics.share' : 'reports.analytics.people')]}
            format={(value) => (isShare ? formatShare(value / 100) : `${Math.round(value)}`)}
          />
        ) : (
          <QelEmptyStateMessage title="reports.analytics.none" />
        )
      }
    </QelLoad>
  );
}

const Insights = ({ caids }: CompaniesProps) => (
  <>
    <MainFigures caids={caids} />
    <Explorer caids={caids} first="generation" />
  </>
);

export const CompanyInsights = () => (
  <AnalyticsFrame title="reports.analytics.insights">
    {(caids) => <Insights caids={caids} />}
  </AnalyticsFrame>
);

/** The analytics as a component for other applications. It shows the current company. */
export function PeopleAnalytics() {
  const { company } = usePlace();
  if (!company) return null;
  const caids = [company.caid];
  return (
    <OnceReady caids={caids}>
      <Insights caids={caids} />
    </OnceReady>
  );
}

export const PremiumAnalytics = () => (
  <AnalyticsFrame title="reports.analytics.premium">
    {(caids) => (
      <>
        <MainFigures caids={caids} />
        <AnalyticsReports />
      </>
    )}
  </AnalyticsFrame>
);

/** The reports of the library that open analytics. */
function AnalyticsReports() {
  const stage = useStage();
  const { load } = useController(() =>
    loadOnce(async () => {
      const reports = await inject(ReportLibrary).load(stage.caids);
      return reports.filter(({ artifactType }) => artifactType === 'VISIER');
    }),
  );
  return (
    <QelCard header="reports.analytics.reports">
      <QelLoad load={load}>
        {(reports) =>
          reports.length > 0 ? (
            <QelCardList>
              {reports.map((report) => (
                <QelRow key={report.id} onOpen={() => stage.openAnalysis(report)}>
                  <span className="reports-analysis">{report.name}</span>
                  <QelIcon name="arrow-line-right" />
                </QelRow>
              ))}
            </QelCardList>
          ) : (
            <QelEmptyStateMessage title="reports.empty" />
          )
        }
      </QelLoad>
    </QelCard>
  );
}

export function ReportBuilder() {
  const path = useStage().steps.place.subjectId;
  return (
    <AnalyticsFrame title="reports.analytics.builder">
      {(caids) => <Explorer caids={caids} first={measureIn(path)} />}
    </AnalyticsFrame>
  );
}
