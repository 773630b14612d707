import { useController } from '@vandrel/framework/controller';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { rateText } from '@vandrel/framework/money';
import { timeAccount } from '@vandrel/time/account';
import type { ApprovalOfLevels } from '@vandrel/time/admin-time-card';
import { displayTime } from '@vandrel/time/clock';
import type { PromptAnswer, TimePreference, UserId } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { EntryRecord } from './entry-record';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.facts';
const testIdPrefix = 'vandrel.app.time.timecarddetails.additionaldaydetails';

/** Returns whether the questions at the punches were answered. Undefined if there were none. */
function promptState(answers: readonly PromptAnswer[]): Key | undefined {
  if (answers.length === 0) return undefined;
  const answeredCount = answers.filter(({ AnswerData }) => AnswerData !== '').length;
  if (answeredCount === answers.length) return `${textPrefix}.prompts.all`;
  return answeredCount > 0 ? `${textPrefix}.prompts.some` : `${textPrefix}.prompts.none`;
}

/** The state of a role that doesn't approve the entry. */
const notInvolved = -1;
const approved = 1;

/** Returns who approved the entry, by level. Roles that don't take part are left out. */
function approvalsOf(levels: readonly ApprovalOfLevels[]) {
  return levels.flatMap((one) => {
    const hasSecond = one.Mgr2Approved !== notInvolved;
    const approvals = [
      { state: one.MgrApproved, by: one.MgrApprovedBy, role: hasSecond ? 'manager1' : 'manager' },
      { state: one.Mgr2Approved, by: one.Mgr2ApprovedBy, role: 'manager2' },
      { state: one.AdminApproved, by: one.AdminApprovedBy, role: 'administrator' },
    ] as const;
    return approvals.filter(({ state }) => state !== notInvolved);
  });
}

interface EntryFactsProps {
  entry: EntryRecord;
  preference: TimePreference;
  index: number;
  showsRates: boolean;
}

/** Shows all details of an entry that don't fit in the table. */
export function EntryFacts({ entry, preference, index, showsRates }: EntryFactsProps) {
  const text = useText<Key>();
  const {
    typeName = '',
    overtimeDetails,
    exceptions,
    managerApprovals = [],
    modifiers = [],
    notes = {},
  } = entry;
  const { shiftDifferentialDetails: differentials = [] } = entry;
  const isWork = !entry.isNonWorkType;
  const time = (at = '') => displayTime(at, preference) || at;
  const punched = (end: 'In' | 'Out') =>
    entry[`hasMissingPunch${end}`]
      ? text(`${textPrefix}.missing`)
      : entry[`shiftActualDateTime${end}`] || text('vandrel.app.time.card.running');
  const scheduled = (end: 'In' | 'Out') =>
    (!entry[`noShiftScheduledDateTime${end}`] && entry[`shiftScheduledDateTime${end}`]) ||
    text(`${textPrefix}.none`);
  const hours = [
    ...(entry.hasRegularSecs ? [`${entry.regularSecs} ${text(`${textPrefix}.regular`)}`] : []),
    ...(entry.hasUnpaidSecs ? [`${entry.unpaidSecs} ${text(`${textPrefix}.unpaid`)}`] : []),
    ...(overtimeDetails ?? []).map(({ OTSecs, OTName }) => `${OTSecs} ${OTName}`),
  ];
  const prompts = promptState([
    ...(notes.PunchPromptDataIn ?? []),
    ...(notes.PunchPromptDataOut ?? []),
  ]);
  const notesBy = (author: 'Manager' | 'Employee') => {
    const noteAt = (end: 'In' | 'Out') => {
      const note = notes[`${author}Note${end}`];
      const type = entry[`punchType${end}`];
      return note && type && isWork ? `${note} (${type})` : note;
    };
    const hasOutNote = isWork || author === 'Employee';
    return <Lines of={[noteAt('In'), hasOutNote && noteAt('Out')]} />;
  };
  return (
    <Facts className="card-facts">
      {isWork && (
        <Fact label={`${textPrefix}.punched`}>
          <span data-testid={`${testIdPrefix}.actualpunch`}>
            {punched('In')} – {punched('Out')}
          </span>
        </Fact>
      )}
      {isWork && (
        <Fact label={`${textPrefix}.scheduled`}>
          <span data-testid={`${testIdPrefix}.schedulepunch`}>
            {scheduled('In')} – {scheduled('Out')}
          </span>
        </Fact>
      )}
      <Fact label={isWork ? text(`${textPrefix}.hours`, typeName) : `${textPrefix}.timeOffHours`}>
        <Lines of={hours} />
      </Fact>
      {hours.length > 1 && (
        <Fact
          label={
            isWork
              ? text(`${textPrefix}.total`, typeName.toLowerCase())
              : `${textPrefix}.timeOffTotal`
          }
        >
          {entry.totalHours}
        </Fact>
      )}
      <Fact label={`${textPrefix}.employeeApproval`}>
        <Approval
          isApproved={entry.hasEmployeeApproved ?? false}
          testId={`${testIdPrefix}.employeeapproval.${index}`}
        />
      </Fact>
      <Fact label={`${textPrefix}.managerApproval`}>
        {managerApprovals.length > 0 &&
          approvalsOf(managerApprovals).map(({ state, by, role }) => {
            const isApproved = state === approved;
            const approverText = by
              ? `${by} (${text(`${textPrefix}.role.${role}`)})`
              : text(`${textPrefix}.role.administrator`);
            return (
              <span key={role} className="card-fact-line">
                <Approval
                  isApproved={isApproved}
                  testId={`${testIdPrefix}.managerapproval.${role}.${index}`}
                />
                {isApproved && ` ${approverText}`}
              </span>
            );
          })}
      </Fact>
      <ExceptionsFact exceptions={exceptions} />
      <Fact label={`${textPrefix}.levels`}>
        <Lines
          of={(entry.laborLevels ?? [])
            .filter((one) => !one.IsUnassigned)
            .map(({ DetailName }) => DetailName)}
        />
      </Fact>
      <Fact label={`${textPrefix}.modifiers`}>
        {modifiers.length > 0 && (
          <Lines
            of={modifiers.map(({ ModifierName, OverridenPayRate: rate }) =>
              rate && showsRates ? `${ModifierName}: ${rateText(rate)}` : ModifierName,
            )}
          />
        )}
      </Fact>
      <Fact label={`${textPrefix}.differentials`}>
        {differentials.length > 0 && (
          <Lines
            of={differentials.map(
              (one) =>
                `${one.ShiftDiffCode}: ${time(one.ShiftDiffStartTime)} – ${time(one.ShiftDiffEndTime)}`,
            )}
          />
        )}
      </Fact>
      <Fact label={`${textPrefix}.managerNotes`}>{notesBy('Manager')}</Fact>
      <Fact label={`${textPrefix}.employeeNotes`}>{notesBy('Employee')}</Fact>
      <Fact label={`${textPrefix}.prompts`}>{prompts && text(prompts)}</Fact>
    </Facts>
  );
}

export function ExceptionsFact({ exceptions }: Pick<EntryRecord, 'exceptions'>) {
  const text = useText<Key>();
  return (
    <Fact label={`${textPrefix}.exceptions`}>
      {exceptions &&
        exceptions.length > 0 &&
        exceptions.map(
          ({ exceptionMessage, exceptionIsAcknowledged, exceptionAcknowledgedBy: by }, index) => (
            <span key={index} className="card-fact-line">
              {exceptionMessage}
              {exceptionIsAcknowledged && (
                <small>
                  {by === 0 ? (
                    text(`${textPrefix}.acknowledgedBy`, text(`${textPrefix}.role.administrator`))
                  ) : (
                    <Acknowledged by={by} />
                  )}
                </small>
              )}
            </span>
          ),
        )}
    </Fact>
  );
}

/**
 * Services only send the id of the user who acknowledged it. If the name isn't found, none is
 * shown.
 */
const Acknowledged = observer(function Acknowledged({ by }: { by?: UserId }) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce((company) => timeAccount(company).names()));
  const name = by && load.value?.get(by);
  return name ? text(`${textPrefix}.acknowledgedBy`, name) : text(`${textPrefix}.acknowledged`);
});

function Approval({ isApproved, testId }: { isApproved: boolean; testId: string }) {
  return (
    <span data-testid={testId}>
      <QelStatusIndicator
        statusType={isApproved ? 'SUCCESS' : 'WARNING'}
        text={isApproved ? `${textPrefix}.approved` : `${textPrefix}.pending`}
      />
    </span>
  );
}

function Lines({ of }: { of: readonly (ReactNode | false)[] }) {
  const lines = of.filter(Boolean);
  if (lines.length === 0) return '—';
  return lines.map((line, index) => (
    <span key={index} className="card-fact-line">
      {line}
    </span>
  ));
}
