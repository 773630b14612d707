import { error as coreError, fatal } from '@vandrel/core/errors';
import { useAction } from '@vandrel/framework/action';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { serviceBase } from '@vandrel/framework/page';
import { saveFrom } from '@vandrel/framework/save-file';
import { quon } from '@vandrel/quon/quon';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtFile } from '@vandrel/zarnet/react/file';
import { observer } from 'mobx-react-lite';
import { logTransaction, type TransactionStep } from '../conversation/analytics';
import type { Activity } from '../records/chat';
import type { Key } from './texts/en';

type Attachment = NonNullable<Activity['attachments']>[number];

/**
 * The registry key of the file-sharing service. File addresses without a host belong to it, or else
 * to the portal's own host.
 */
const filesEntry = 'vandrel.filesharing.remote.url';

/**
 * Returns the address of a file, or an empty text if it isn't safe to download. Only HTTPS and the
 * portal's own host are allowed.
 */
export function buildDownloadUrl(contentUrl: string, conversationId: string): string {
  const base = serviceBase(filesEntry) || location.origin;
  const url = contentUrl.startsWith('/')
    ? base + contentUrl
    : contentUrl.replace(/^http:\/\//i, 'https://');
  if (!URL.canParse(url)) return '';
  const { protocol, origin } = new URL(url);
  if (protocol !== 'https:' && origin !== location.origin) return '';
  if (url.includes('conversationId=')) return url;
  const separator = url.includes('?') ? '&' : '?';
  return `${url}${separator}conversationId=${encodeURIComponent(conversationId)}`;
}

async function download(name: string, url: string, conversationId: string): Promise<void> {
  if (!url) return;
  const traceability = { txnId: crypto.randomUUID(), conversationId, bizpn: 'FileDownload' };
  const log = (steps: readonly TransactionStep[], more?: { sts: 'FAIL' }) =>
    logTransaction('AuthenticatedFileDownload', steps, { ...traceability, ...more });
  log(['TransactionStart', 'RequestInitiated']);
  await saveFrom(name, url, async () => {
    try {
      const request = quon.data.createRequest({
        url,
        responseType: 'blob',
        withCredentials: false,
      });
      const contents = await quon.data.rest<Blob>(request);
      log(['ResponseReceived', 'TransactionEnd']);
      return contents;
    } catch (cause) {
      log(['Error', 'TransactionEnd'], { sts: 'FAIL' });
      throw coreError('The file could not be fetched.', fatal({ cause }));
    }
  });
}

interface AttachmentListProps {
  attachments: readonly Attachment[];
  conversationId: string;
  testId: string;
  /** The user's own files are opened, those of others are downloaded. */
  isOwn: boolean;
}

export const AttachmentList = observer(function AttachmentList({
  attachments,
  conversationId,
  testId,
  isOwn,
}: AttachmentListProps) {
  const text = useText<Key>();
  const downloading = useAction(download);
  return (
    <div className="chat-files" data-testid={`${testId}.fileList`}>
      {attachments.map(({ contentUrl = '', name = contentUrl.split('/').at(-1)! }, index) => {
        const url = buildDownloadUrl(contentUrl, conversationId);
        const button = {
          slot: 'end',
          'data-link': url,
          'aria-busy': downloading.isRunningFor(name, url) || undefined,
          onClick: () => void downloading.run(name, url, conversationId),
        };
        return (
          <ZrtFile
            key={`${name} ${index}`}
            icon={extensionOf(name)}
            data-testid={`${testId}.${isOwn ? 'file' : 'fileItem'}.${index}`}
          >
            <span slot="caption" title={name}>
              {name}
            </span>
            {isOwn ? (
              <ZrtButton
                {...button}
                data-variant="inline"
                data-testid={`${testId}.viewButton.${index}`}
                aria-label={`${text('chat.view')} ${name}`}
              >
                {text('chat.view')}
              </ZrtButton>
            ) : (
              <IconButton
                {...button}
                icon="disk-downloading"
                label={`${text('chat.download')} ${name}`}
                data-testid={`${testId}.downloadLink.${index}`}
              />
            )}
          </ZrtFile>
        );
      })}
    </div>
  );
});
