import { Action } from '@vandrel/framework/action';
import { ensureDeleted } from '@vandrel/framework/answers';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { agreedToDelete } from '@vandrel/framework/notifications';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { historyService, type UploadedFile } from './history-service';
import type { Key } from './texts/en';

const deletion = (caid: string) =>
  new Action(async ({ fileId, name }: UploadedFile) => {
    const isConfirmed = await agreedToDelete({
      header: 'setup.files.delete',
      text: 'setup.files.delete.text',
      args: name,
    });
    if (!isConfirmed) return;
    const findFile = async () => {
      const files = await historyService.files({ caid });
      return files.find((file) => file.fileId === fileId);
    };
    await ensureDeleted(historyService.removeFile({ caid, fileId }), findFile);
  });

export const UploadedFilesCard = observer(function UploadedFilesCard({
  caid,
  files,
}: {
  caid: string;
  files: readonly UploadedFile[];
}) {
  const text = useText<Key>();
  const { day, moment } = useDates();
  const [deleting] = useState(() => deletion(caid));
  const descriptionOf = ({ uploadedOn, policyEndDate }: UploadedFile) => {
    const policyText = policyEndDate && text('setup.files.policyUntil', day(policyEndDate));
    return [moment(uploadedOn, 'medium'), policyText].filter(Boolean).join(' · ');
  };
  return (
    <QelCard header="setup.files.uploaded" autoId="vandrel.cso.priorPayroll.files">
      <ul className="setup-files">
        {files.map((file) => (
          <li key={file.fileId}>
            <ZrtFile icon={extensionOf(file.name)}>
              <span slot="caption">{file.name}</span>
              <span slot="description">{descriptionOf(file)}</span>
              <IconButton
                slot="end"
                icon="cross-close"
                label={text('setup.files.deleteFile', file.name)}
                disabled={deleting.isRunningFor(file)}
                onClick={() => void deleting.run(file)}
              />
            </ZrtFile>
          </li>
        ))}
      </ul>
    </QelCard>
  );
});
