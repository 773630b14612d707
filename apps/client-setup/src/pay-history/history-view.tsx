import './pay-history.css';
import type { WorkingCompany } from '@vandrel/company/identity';
import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { MessageStatus } from '@vandrel/framework/messages';
import { Tracker } from '@vandrel/framework/tracking';
import { type ReactNode, useState } from 'react';
import { firmTimeZone } from '../codes';
import { filingService } from '../federal-filing/filing-service';
import { Comments } from './comments';
import { FileGroups } from './file-groups';
import { FileUpload } from './file-upload';
import { FilesToSendCard } from './files-to-send-card';
import { yearOfHistory } from './history-options';
import {
  historyService,
  isPolicy,
  PAY_HISTORY_CHANGED,
  type PayHistory,
  payHistoryOptions,
  type UploadedFile,
} from './history-service';
import {
  asksForFiles,
  type PayHistoryMessageKey,
  payHistoryFactsOf,
  priorPayrollMessageKey,
} from './message-key';
import { NoFilesNeeded } from './no-files-needed';
import { OptionsForm } from './options-form';
import type { Key } from './texts/en';
import { UploadedFilesCard } from './uploaded-files-card';

async function loadSavedOptions(client: { caid: string }): Promise<PayHistory | undefined> {
  const saved = await historyService.options(client);
  return saved?.option ? saved : undefined;
}
async function loadUploadedFiles(client: { caid: string }): Promise<UploadedFile[]> {
  const files = await historyService.files(client);
  return files.map((file) => ({ ...file, name: file.name ?? '–' }));
}
async function loadHistory(caid: string) {
  const client = { caid };
  const [savedHistory, status, groups, files, comments, payday] = await Promise.all([
    loadSavedOptions(client),
    historyService.status(client),
    historyService.groups(client),
    loadUploadedFiles(client),
    historyService.comments(client),
    // The first payday only helps to choose an option, so the page also works without it.
    filingService.firstCheckDate(client).catch(Tracker.errors.log),
  ]);
  return { savedHistory, status, groups, files, comments, payday };
}
type History = Awaited<ReturnType<typeof loadHistory>>;

type Company = Pick<WorkingCompany, 'caid' | 'isInternalUser'>;

interface HistoryViewProps {
  company: Company;
  /**
   * Shown at the end, once the company has chosen an option. `hasAllFiles` is true if the firm has
   * all files that it needs.
   */
  children?(hasAllFiles: boolean): ReactNode;
}

export function HistoryView({ company, children }: HistoryViewProps) {
  const { load } = useController(() =>
    loadOnce(() => loadHistory(company.caid), { follows: PAY_HISTORY_CHANGED }),
  );
  const [isChanging, setIsChanging] = useState(false);
  return (
    <QelLoad load={load} skeleton={<QelSkeleton rows={4} />} className="setup-history">
      {(history) => {
        const { savedHistory, status, groups, files, payday } = history;
        const close = () => setIsChanging(false);
        const optionsForm = (
          <div>
            <OptionsForm
              caid={company.caid}
              savedHistory={savedHistory}
              payday={payday ?? ''}
              onCancel={savedHistory && close}
              onSaved={close}
            />
          </div>
        );
        if (!savedHistory) return optionsForm;
        const hasFiles = files.length > 0;
        const messageKey = priorPayrollMessageKey(
          payHistoryFactsOf(savedHistory, { status, hasFiles }),
        );
        const hasCategories = groups.some(({ categories }) => categories?.length > 0);
        const needsFiles =
          messageKey !== 'noFilesNeededNoPriorWageOrOptionalProduct' && hasCategories;
        const hasAllFiles = !needsFiles || !asksForFiles(messageKey);
        return (
          <>
            {isChanging ? (
              optionsForm
            ) : (
              <ChosenOption savedHistory={savedHistory} onChange={() => setIsChanging(true)} />
            )}
            {/* Files that are picked already stay. */}
            <div className="setup-history" hidden={isChanging}>
              {needsFiles ? (
                <Files company={company} history={history} messageKey={messageKey} />
              ) : (
                <NoFilesNeeded isPage={!children} />
              )}
              {children?.(hasAllFiles)}
            </div>
          </>
        );
      }}
    </QelLoad>
  );
}

function ChosenOption({ savedHistory, onChange }: { savedHistory: PayHistory; onChange(): void }) {
  const text = useText<Key>();
  const year = yearOfHistory(savedHistory, today(firmTimeZone));
  const isKnown = Object.values(payHistoryOptions).includes(savedHistory.option);
  return (
    <QelCard
      header={isKnown ? text(`setup.history.${savedHistory.option}`, year, year + 1) : '–'}
      description={isKnown && text(`setup.history.${savedHistory.option}.text`, year, year + 1)}
      headerActions={<QelButton kind="tertiary" text="setup.history.change" onClick={onChange} />}
    />
  );
}

interface FilesProps {
  company: Company;
  history: History;
  messageKey: PayHistoryMessageKey;
}

function Files({ company, history, messageKey }: FilesProps) {
  const { caid, isInternalUser } = company;
  const { savedHistory, groups, files, comments } = history;
  const [upload] = useState(() => new FileUpload(caid));
  return (
    <>
      <QelAlert
        status={alertStatuses[messageKey] ?? 'INFORMATION'}
        header={`setup.history.is.${messageKey}` satisfies Key}
        text={`setup.history.is.${messageKey}.text` satisfies Key}
        autoId={`vandrel.cso.priorPayroll.standing.${messageKey}`}
      />
      {comments.length > 0 && <Comments comments={comments} isInternalUser={isInternalUser} />}
      {files.length > 0 && <UploadedFilesCard caid={caid} files={files} />}
      <div>
        <EditFields edit={upload.edit}>
          {({ files: pickedFiles, categories }) => (
            <div className="setup-history">
              <FileGroups
                caid={caid}
                groups={groups}
                year={yearOfHistory(savedHistory!, today(firmTimeZone))}
                uploaded={files}
                chosenCategories={categories}
                onChange={(chosen) => upload.edit.change({ categories: chosen })}
              />
              <FilesToSendCard
                upload={upload}
                hasPolicy={categories.some(isPolicy)}
                files={pickedFiles}
                namesInUse={files.map(({ name }) => name)}
              />
            </div>
          )}
        </EditFields>
      </div>
    </>
  );
}

const alertStatuses: Partial<Record<PayHistoryMessageKey, MessageStatus>> = {
  actionNeeded: 'WARNING',
  complete: 'SUCCESS',
  extractionCompleteSelectedProduct: 'SUCCESS',
  extractionCompleteNotSelectedProduct: 'SUCCESS',
  paidPeopleOptionalProductsComplete: 'SUCCESS',
};
