import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { sumBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { importColumns, importStatuses } from '../data/assessment-codes';
import type { ImportFile } from '../data/assessments';
import { usePeriodText } from '../reviews/lists/period-text';
import { importAnalytics } from './analytics';
import { type FaultyCell, faultsIn } from './faults';
import { isRunning, knownStatusOf } from './following';
import type { Key } from './texts/en';
import { useImportWizard } from './wizard';

/** Shows how many rows can be posted, and which cells have errors. */
export const SummaryStep = observer(function SummaryStep() {
  const text = useText<Key>();
  const periodText = usePeriodText();
  const wizard = useImportWizard();
  const { posting, leaving, removing, statusError } = wizard;
  const review = wizard.review!;
  const details = wizard.details!;
  const { imports: files = [] } = review;
  const latestFile = files.at(-1);
  const isComplete =
    files.length > 0 && files.every((file) => knownStatusOf(file) === importStatuses.completed);
  const edit = () => {
    importAnalytics.editDetails(review);
    void wizard.steps.show('details');
  };
  const add = () => {
    importAnalytics.addMore(review, text('imports.more'));
    void wizard.steps.show('upload');
  };
  return (
    <>
      <QelMessages id="post-import-error" />
      <QelMessages id="remove-file-error" />
      {statusError !== undefined && (
        <QelAlert status="ERROR" header="imports.lost" text="imports.lost.text">
          <QelButton size="small" text="qel.core.label.retry" onClick={() => wizard.followAll()} />
        </QelAlert>
      )}
      <QelCard
        header={review.title}
        headerActions={
          <QelButton kind="tertiary" size="small" text="imports.edit" onClick={edit} />
        }
      >
        <Facts>
          <Fact label="reviews.period">{periodText(details)}</Fact>
          <Fact label="imports.byManager">
            {details.Manager && text('imports.upTo', details.Manager)}
          </Fact>
          <Fact label="imports.bySelf">{details.Self && text('imports.upTo', details.Self)}</Fact>
          {isComplete && (
            <Fact label="imports.total">
              {sumBy(files, ({ validRecordCount }) => validRecordCount)}
            </Fact>
          )}
        </Facts>
      </QelCard>
      <QelCard
        header="imports.files"
        description={files.length === 0 ? 'imports.files.none' : undefined}
        actions={
          <QelButton
            kind="tertiary"
            icon="cross-plus"
            text="imports.more"
            disabled={posting.isRunning}
            onClick={add}
          />
        }
      >
        {files.length > 0 && (
          <QelCardList>
            {files.map((file) => (
              <FileRow key={file.id} file={file} />
            ))}
          </QelCardList>
        )}
      </QelCard>
      {latestFile && !isRunning(latestFile) && <Faults />}
      <div className="qel-step-foot">
        <QelButton
          text="imports.saveAndExit"
          loading={leaving.isRunning}
          disabled={posting.isRunning}
          onClick={() => void leaving.run()}
        />
        {!isComplete && (
          <QelButton
            kind="primary"
            text="imports.submit"
            loading={posting.isRunning}
            waiting={removing.isRunning}
            disabled={!wizard.postableFile && !posting.isRunning}
            onClick={() => void posting.run()}
          />
        )}
      </div>
    </>
  );
});

const statusLooks: Partial<Record<ImportFile['status'], { statusType: string; text: Key }>> = {
  [importStatuses.pendingApproval]: { statusType: 'INFORMATION', text: 'imports.status.checked' },
  [importStatuses.errorValidating]: { statusType: 'ERROR', text: 'imports.status.failed' },
  [importStatuses.approved]: { statusType: 'WAITING', text: 'imports.status.posting' },
  [importStatuses.posting]: { statusType: 'WAITING', text: 'imports.status.posting' },
  [importStatuses.completed]: { statusType: 'SUCCESS', text: 'imports.status.completed' },
};
const checkingLook = { statusType: 'WAITING', text: 'imports.status.checking' } as const;

const FileRow = observer(function FileRow({ file }: { file: ImportFile }) {
  const text = useText<Key>();
  const wizard = useImportWizard();
  const { removing, posting } = wizard;
  const { validRecordCount, errorRecordCount } = file;
  const look = statusLooks[knownStatusOf(file)] ?? checkingLook;
  return (
    <li aria-busy={isRunning(file)}>
      <span className="zrt-lines">
        {wizard.nameOf(file)}
        {!isRunning(file) && (
          <small>{text('imports.rows', validRecordCount, errorRecordCount)}</small>
        )}
      </span>
      <QelStatusIndicator statusType={look.statusType} text={look.text} />
      {!isRunning(file) && (
        <QelButton
          kind="tertiary"
          size="small"
          text="imports.remove"
          loading={removing.isRunningFor(file)}
          waiting={removing.isRunning}
          disabled={posting.isRunning}
          onClick={() => void removing.run(file)}
        />
      )}
    </li>
  );
});

const Faults = observer(function Faults() {
  const text = useText<Key>();
  const faults = faultsIn(useImportWizard().review!);
  if (faults.length === 0) return null;
  return (
    <QelCard header="imports.faults" description="imports.faults.text">
      <div className="imports-faults">
        <table>
          <thead>
            <tr>
              <th>{text('imports.cell')}</th>
              <th>{text('imports.employee')}</th>
              <th>{text('imports.field')}</th>
              <th>{text('imports.fault')}</th>
            </tr>
          </thead>
          <tbody>
            {faults.map((cell) => (
              <Fault key={`${cell.column}${cell.rowNumber}`} cell={cell} />
            ))}
          </tbody>
        </table>
      </div>
    </QelCard>
  );
});

function Fault({ cell }: { cell: FaultyCell }) {
  const text = useText<Key>();
  const { fieldId, column, rowNumber, employee, data, reviewerType, highest } = cell;
  const type = fieldId === 'score' && reviewerType && ` (${text(`imports.type.${reviewerType}`)})`;
  return (
    <tr>
      <th scope="row">{`${column}${rowNumber}`}</th>
      <td>{employee || text('imports.unknown')}</td>
      <td>
        {importColumns[fieldId]}
        {type}
      </td>
      <td>
        {data && <q>{data}</q>} {text(`imports.${data ? 'invalid' : 'missing'}.${fieldId}`)}
        {highest}
      </td>
    </tr>
  );
}
