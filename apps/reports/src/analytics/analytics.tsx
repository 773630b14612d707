import '../parts/reports.css';
import './analytics.css';
import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelChart } from '@vandrel/framework/kit/chart';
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
  loadCommonStanding,
  loadPeopleFigures,
  type MeasureId,
  measureIn,
  measures,
} from './figures';
import { loadSubjects, type Subject } from './subjects';

const textOf = translator<Key>();

class Analytics {
  subject: Subject;
  readonly subjects: Load<Subject[]>;

  constructor({ companies, caids, analyzedCaids = caids }: ReportsStage) {
    const all = isStaff() ? companies : UserInfoHelper.helper.getAllClients();
    const [first, ...more] = all.filter(({ caid }) => analyzedCaids.includes(caid));
    const name =
      more.length > 0 ? textOf('reports.companies', more.length + 1) : first?.displayName;
    this.subject = { id: '', name: name ?? '', caids: analyzedCaids };
    this.subjects = new Load(() => loadSubjects(all));
    observed(this);
  }

  connect() {
    void this.subjects.run().then(() => {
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

const Frame = observer(function Frame({ title, children }: FrameProps) {
  const stage = useStage();
  const analytics = useController(() => new Analytics(stage));
  const { subject, subjects } = analytics;
  const options = (subjects.value ?? []).map(({ id, name }) => ({ id, displayName: name }));
  const hasChoice = options.length > 1;
  const choose = (id: unknown) => {
    const chosen = subjects.value?.find((one) => one.id === id);
    if (chosen) analytics.choose(chosen);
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
      {/* What is on its way for others goes with them. */}
      <OnceReady key={subject.caids.join()} caids={subject.caids}>
        {children(subject.caids)}
      </OnceReady>
    </>
  );
});

interface OfCompanies {
  caids: readonly string[];
}

/**
 * Shows its children once the data of all companies is ready. For new companies, that takes some
 * days. If the user has no access, it shows a message.
 */
function OnceReady({ caids, children }: OfCompanies & { children: ReactNode }) {
  const { load } = useController(() => loadOnce(() => loadCommonStanding(caids)));
  return (
    <QelLoad load={load}>
      {(found) =>
        found === 'ready' ? (
          <div className="reports-analytics">{children}</div>
        ) : (
          <QelEmptyStateMessage
            icon="chart-line"
            title={`reports.analytics.${found}`}
            description={`reports.analytics.${found}Text`}
          />
        )
      }
    </QelLoad>
  );
}

/** Uses the American format in Spanish as well, as all numbers in the portal do. */
const shareOf = new Intl.NumberFormat('en-US', { style: 'percent', maximumFractionDigits: 1 })
  .format;

function MainFigures({ caids }: OfCompanies) {
  const { load } = useController(() => loadOnce(() => loadPeopleFigures(caids)));
  return (
    <QelLoad load={load}>
      {({ headcount, turnover, age }) => (
        <KeyFigures>
          <KeyFigure label="reports.analytics.people">{headcount}</KeyFigure>
          <KeyFigure label="reports.analytics.left">
            {turnover !== undefined && shareOf(turnover)}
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
function Explorer({ caids, first }: OfCompanies & { first: MeasureId }) {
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
      <Measured key={id} id={id} caids={caids} />
    </QelCard>
  );
}

function Measured({ id, caids }: OfCompanies & { id: MeasureId }) {
  const text = useText<Key>();
  const { load } = useController(() =>
    loadOnce(() => loadChartRows(id, caids, text('reports.analytics.unknown'))),
  );
  const label = text(measures[id].text);
  const isShare = id === 'turnover';
  return (
    <QelLoad load={load}>
      {(rows) =>
        rows.length > 0 ? (
          <QelChart
            kind={measures[id].kind}
            label={label}
            // The axis shows only whole numbers, so a share such as 0.04 would look like zero. It
            // is drawn in percent instead.
            rows={
              isShare
                ? rows.map((row) => ({ ...row, values: row.values.map((value) => value * 100) }))
                : rows
            }
            series={[text(isShare ? 'reports.analytics.share' : 'reports.analytics.people')]}
            format={(value) => (isShare ? shareOf(value / 100) : `${Math.round(value)}`)}
          />
        ) : (
          <QelEmptyStateMessage title="reports.analytics.none" />
        )
      }
    </QelLoad>
  );
}

const Insights = ({ caids }: OfCompanies) => (
  <>
    <MainFigures caids={caids} />
    <Explorer caids={caids} first="generation" />
  </>
);

export const CompanyInsights = () => (
  <Frame title="reports.analytics.insights">{(caids) => <Insights caids={caids} />}</Frame>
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
  <Frame title="reports.analytics.premium">
    {(caids) => (
      <>
        <MainFigures caids={caids} />
        <AnalyticsReports />
      </>
    )}
  </Frame>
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
    <Frame title="reports.analytics.builder">
      {(caids) => <Explorer caids={caids} first={measureIn(path)} />}
    </Frame>
  );
}
