import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { orderBy } from 'es-toolkit';
import type { Downloads } from '../data/downloads';
import type { ReportArtifact, ReportResult, ReportTransaction } from '../data/records';
import { datedNameOf, loadTransactions, nameOf } from '../data/reports-service';
import { dialogTestIds } from '../parts/ids';
import type { Key } from '../texts/en';
import { figureLabelOf, formatFigure } from './key-figures';
import type { RunList } from './run-list';

interface NamedRuns {
  title: Key;
  text?: Key;
  runs: readonly ReportResult[];
  /** True if the dialog asks for a confirmation. Otherwise it only shows information. */
  isQuestion?: boolean;
  autoId: string;
}

function RunsDialog({
  data: { title, text: about, runs, isQuestion, autoId },
  hide,
}: DialogProps<NamedRuns, true>) {
  const text = useText<Key>();
  const actions = isQuestion ? (
    <>
      <QelButton
        kind="tertiary"
        text="qel.core.label.cancel"
        autoId={`${autoId}.cancel`}
        onClick={() => hide()}
      />
      <QelButton
        kind="primary"
        destructive
        text="qel.core.label.delete"
        autoId={`${autoId}.delete`}
        onClick={() => hide(true)}
      />
    </>
  ) : (
    <QelButton
      kind="primary"
      text="qel.core.label.close"
      autoId={`${autoId}.close`}
      onClick={() => hide()}
    />
  );
  return (
    <DialogFrame title={title} actions={actions} autoId={autoId}>
      {about && <p {...autoIdProps(`${autoId}.text`)}>{text(about)}</p>}
      <ul className="reports-named">
        {runs.map((run, index) => (
          <li key={run.id} {...autoIdProps(`${autoId}.item.${index}`)}>
            {datedNameOf(run)}
          </li>
        ))}
      </ul>
    </DialogFrame>
  );
}

const openRunsDialog = (data: NamedRuns) =>
  openDialog(RunsDialog, data, { variant: 'warning', width: 480 });

export async function deleteAfterQuestion(
  { deleting }: RunList,
  runs: readonly ReportResult[],
): Promise<void> {
  const isConfirmed = await openRunsDialog({
    title: 'reports.delete.title',
    text: 'reports.delete.text',
    runs,
    isQuestion: true,
    autoId: dialogTestIds.deleteRuns,
  });
  if (isConfirmed) await deleting.run(runs);
}

export const showFailed = (runs: readonly ReportResult[]): void =>
  void openRunsDialog({ title: 'reports.failed.title', runs, autoId: dialogTestIds.failedRuns });

/** Asks whether to merge several PDF files. Resolves with `undefined` if the user cancels. */
async function askToMerge(): Promise<boolean | undefined> {
  const actions = [
    { actionId: 'CANCEL', actionName: 'qel.core.label.cancel', isDefault: false },
    { actionId: 'SEPARATE', actionName: 'reports.merge.separate', isDefault: false },
    { actionId: 'MERGE', actionName: 'reports.merge.merge', isDefault: true },
  ];
  const message = new VandrelMessage(
    dialogTestIds.merge,
    'reports.merge.text',
    'INFORMATION',
    actions,
    'reports.merge.title',
  );
  const answer = await showMessage(message);
  if (answer === 'MERGE') return true;
  return answer === 'SEPARATE' ? false : undefined;
}

export async function downloadTogether(
  downloads: Downloads,
  report: ReportArtifact,
  runs: readonly ReportResult[],
): Promise<void> {
  const canMerge = runs.filter(({ fileFormat }) => fileFormat === 'PDF').length > 1;
  const isMerged = canMerge ? await askToMerge() : false;
  if (isMerged !== undefined) await downloads.download(report, runs, { isMerged });
}

interface TransactionProps {
  transaction: ReportTransaction;
  autoId: string;
}

function Transaction({ transaction, autoId }: TransactionProps) {
  const text = useText<Key>();
  const fields = orderBy(
    transaction.quickAnswerFields ?? [],
    ['displayPosition', 'displayOrder'],
    ['asc', 'asc'],
  );
  return (
    <div {...autoIdProps(autoId)}>
      <h3 {...autoIdProps(`${autoId}.header`)}>{text('reports.transactions.one')}</h3>
      <Facts align="end">
        {fields.map((field, index) => (
          <Fact key={index} label={figureLabelOf(field.screenLabelName)}>
            <span {...autoIdProps(`${autoId}.field.${index}.value`)}>{formatFigure(field)}</span>
          </Fact>
        ))}
      </Facts>
    </div>
  );
}

function TransactionsDialog({ data, hide }: DialogProps<ReportResult>) {
  const { load } = useController(() => loadOnce(() => loadTransactions(data)));
  return (
    <DialogFrame
      title="reports.transactions.title"
      autoId={dialogTestIds.transactions}
      actions={
        <QelButton
          kind="primary"
          text="qel.core.label.close"
          autoId={`${dialogTestIds.transactions}.close`}
          onClick={() => hide()}
        />
      }
    >
      <QelLoad load={load}>
        {(transactions) => (
          // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keys.
          <section className="reports-transactions" tabIndex={0} aria-label={nameOf(data)}>
            {transactions.map((transaction, index) => (
              <Transaction
                key={index}
                transaction={transaction}
                autoId={`${dialogTestIds.transactions}.card.${index}`}
              />
            ))}
          </section>
        )}
      </QelLoad>
    </DialogFrame>
  );
}

export const openTransactions = (run: ReportResult): void =>
  void openDialog(TransactionsDialog, run, { width: 520 });
