import { BigDecimal } from '@vandrel/framework/big-decimal';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { qelBigDecimalToCurrency } from '@vandrel/framework/money';
import type { AdminShift, ApprovalOfLevels } from '@vandrel/time/admin-time-card';
import { displayDuration, displayTime } from '@vandrel/time/clock';
import { type PromptAnswer, rowsOf, type TimePreference, type WallClock } from '@vandrel/time/records';
import type { ReactNode } from 'react';
import { type PunchKey, punchName } from './punch-names';
import { exceptionsOf } from './statuses';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.card.facts';
const ids = 'vandrel.app.time.timecarddetails.additionaldaydetails';

/** Whether the questions at its punches were answered. None were asked: nothing. */
export function promptState(answers: readonly PromptAnswer[]): Key | undefined {
  if (answers.length === 0) return undefined;
  const answered = answers.filter(({ AnswerData }) => AnswerData !== '').length;
  if (answered === answers.length) return `${own}.prompts.all`;
  return answered > 0 ? `${own}.prompts.some` : `${own}.prompts.none`;
}

/** Who has approved it, by level. A level that has no say in it is left out. */
export function approvalsOf(levels: readonly ApprovalOfLevels[]) {
  return levels.flatMap((one) => {
    const hasSecond = one.Mgr2Approved !== -1;
    const all = [
      { state: one.MgrApproved, by: one.MgrApprovedBy, role: hasSecond ? 'manager1' : 'manager' },
      { state: one.Mgr2Approved, by: one.Mgr2ApprovedBy, role: 'manager2' },
      { state: one.AdminApproved, by: one.AdminApprovedBy, role: 'administrator' },
    ] as const;
    return all.filter(({ state }) => state !== -1);
  });
}

/** All that there is no room for among the other entries. */
export function EntryFacts({ entry, preference, index }: { entry: AdminShift; preference: TimePreference; index: number }) {
  const text = useText<Key | PunchKey>();
  const {
    Notes,
    IsWorkType,
    TypeName,
    RegularSecs,
    UnpaidSecs,
    OvertimeDetails,
    DurationSecs,
    Modifiers = [],
    ShiftDifferentialDetails: differentials = [],
  } = entry;
  const time = (at: WallClock | null | undefined) => at && displayTime(at, preference);
  const times = (begin: WallClock | null | undefined, end: WallClock | null | undefined, none: string) =>
    `${time(begin) || none} – ${time(end) || none}`;
  const punched = (end: 'In' | 'Out') =>
    entry[`HasMissingPunchShift${end}Type`]
      ? text(`${own}.missing`)
      : time(entry[`ShiftActualDateTime${end}`] ?? entry[`RoundedDateTime${end}`]) || text('vandrel.app.time.card.running');
  const exceptions = exceptionsOf(entry);
  const kinds = [
    RegularSecs > 0 && [RegularSecs, text(`${own}.regular`)],
    UnpaidSecs > 0 && [UnpaidSecs, text(`${own}.unpaid`)],
    ...(OvertimeDetails ?? []).map(({ OTSecs, OTName }) => [OTSecs, OTName]),
  ].filter((kind): kind is [number, string] => Boolean(kind));
  const prompts = promptState([...(Notes.PunchPromptDataIn ?? []), ...(Notes.PunchPromptDataOut ?? [])]);
  const note = (name: 'ManagerNote' | 'EmployeeNote') => {
    const said = (end: 'In' | 'Out', type = punchName(entry[`PunchType${end}`])) => {
      const words = Notes[`${name}${end}`];
      return words && (type && IsWorkType ? `${words} (${text(type)})` : words);
    };
    return <Lines of={[said('In'), (IsWorkType || name === 'EmployeeNote') && said('Out')]} />;
  };
  return (
    <Facts className="card-facts">
      {IsWorkType && (
        <Fact label={`${own}.punched` satisfies Key}>
          <span data-testid={`${ids}.actualpunch`}>
            {punched('In')} – {punched('Out')}
          </span>
        </Fact>
      )}
      {IsWorkType && (
        <Fact label={`${own}.scheduled` satisfies Key}>
          <span data-testid={`${ids}.schedulepunch`}>
            {times(entry.ShiftScheduledDateTimeIn, entry.ShiftScheduledDateTimeOut, text(`${own}.none`))}
          </span>
        </Fact>
      )}
      <Fact label={IsWorkType ? text(`${own}.hours`, TypeName) : text(`${own}.timeOffHours`)}>
        <Lines of={kinds.length > 0 ? kinds.map(([seconds, name]) => `${displayDuration(seconds, preference)} ${name}`) : ['—']} />
      </Fact>
      {kinds.length > 1 && (
        <Fact label={IsWorkType ? text(`${own}.total`, TypeName.toLowerCase()) : text(`${own}.timeOffTotal`)}>
          {displayDuration(DurationSecs, preference)}
        </Fact>
      )}
      <Fact label={`${own}.employeeApproval` satisfies Key}>
        <Approval isApproved={entry.EmployeeApprovalStatus} testId={`${ids}.employeeapproval.${index}`} />
      </Fact>
      <Fact label={`${own}.managerApproval` satisfies Key}>
        {(entry.ManagerApprovals ?? []).length > 0 &&
          approvalsOf(entry.ManagerApprovals!).map(({ state, by, role }) => (
            <span key={role} className="card-fact-line">
              <Approval isApproved={state === 1} testId={`${ids}.managerapproval.${role}.${index}`} />
              {state === 1 && ' '}
              {state === 1 && (by ? `${by} (${text(`${own}.role.${role}`)})` : text(`${own}.role.administrator`))}
            </span>
          ))}
      </Fact>
      <Fact label={`${own}.exceptions` satisfies Key}>
        {exceptions.length > 0 &&
          exceptions.map(({ ExceptionMessage, IsAcknowledged, AcknowledgedBy, AcknowledgedByName }, at) => (
            <span key={at} className="card-fact-line">
              {ExceptionMessage}
              {IsAcknowledged && (
                <small>
                  {text(`${own}.acknowledged`)} {AcknowledgedBy === 0 ? text(`${own}.role.administrator`) : AcknowledgedByName}
                </small>
              )}
            </span>
          ))}
      </Fact>
      <Fact label={`${own}.levels` satisfies Key}>
        <Lines
          of={rowsOf(entry.LaborLevels)
            .filter((one) => !one.IsUnassigned)
            .map(({ DetailName }) => DetailName)}
        />
      </Fact>
      <Fact label={`${own}.modifiers` satisfies Key}>
        {Modifiers.length > 0 && (
          <Lines
            of={Modifiers.map(({ ModifierName, OverridenPayRate: rate }) =>
              rate ? `${ModifierName}: ${qelBigDecimalToCurrency(new BigDecimal(rate))}` : ModifierName,
            )}
          />
        )}
      </Fact>
      <Fact label={`${own}.differentials` satisfies Key}>
        {differentials.length > 0 && (
          <Lines of={differentials.map((one) => `${one.ShiftDiffCode}: ${times(one.ShiftDiffStartTime, one.ShiftDiffEndTime, '')}`)} />
        )}
      </Fact>
      <Fact label={`${own}.managerNotes` satisfies Key}>{note('ManagerNote')}</Fact>
      <Fact label={`${own}.employeeNotes` satisfies Key}>{note('EmployeeNote')}</Fact>
      <Fact label={`${own}.prompts` satisfies Key}>{prompts && text(prompts)}</Fact>
    </Facts>
  );
}

function Approval({ isApproved, testId }: { isApproved: boolean; testId: string }) {
  return (
    <span data-testid={testId}>
      <QelStatusIndicator
        statusType={isApproved ? 'SUCCESS' : 'WARNING'}
        text={isApproved ? (`${own}.approved` satisfies Key) : (`${own}.pending` satisfies Key)}
      />
    </span>
  );
}

/** Below one another; a dash where there is nothing. */
function Lines({ of }: { of: readonly (ReactNode | false)[] }) {
  const lines = of.filter(Boolean);
  if (lines.length === 0) return '—';
  return lines.map((line, at) => (
    <span key={at} className="card-fact-line">
      {line}
    </span>
  ));
}
