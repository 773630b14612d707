import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame, type DrawerFrameProps } from '@vandrel/framework/kit/drawer-frame';
import { QelForm } from '@vandrel/framework/kit/form';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { drawerHeadProps } from '../parts/drawer-head';
import type { Key } from '../texts/en';
import { neverDirty } from './adding-controller';
import type { PickedFiles } from './picked-files';
import { PickedFilesSection } from './picked-files-section';

interface AddingFrameProps extends Pick<DrawerFrameProps, 'title' | 'subtitle'> {
  pickedFiles: PickedFiles;
  canSend: boolean;
  onSend(): unknown;
  hint: Key;
  autoId: string;
  above?: ReactNode;
  /** The settings for the files. They are shown as soon as there is a file. */
  children: ReactNode;
}

/** A drawer that adds files for one person. "Cancel" closes it without a question. */
export const AddingFrame = observer(function AddingFrame(props: AddingFrameProps) {
  const { pickedFiles, canSend, onSend, hint, autoId, above, children, ...frame } = props;
  const text = useText<Key>();
  const { adding, files } = pickedFiles;
  const { isRunning } = adding.batch;
  const form = `${adding.guard}-settings`;
  const ids = { drawer: autoId, picker: `${autoId}.docselector`, list: `${autoId}.doclist` };
  return (
    <DrawerFrame
      {...drawerHeadProps(autoId, frame)}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            autoId={`${autoId}.cancel.button`}
            onClick={() => void adding.cancel()}
          />
          <QelButton
            kind="primary"
            type="submit"
            form={form}
            text="documents.adding.send"
            disabled={!canSend && !isRunning}
            loading={isRunning}
            autoId={`${autoId}.uploadButton`}
          />
        </>
      }
    >
      <QelLoad load={adding.categories} header="documents.categoriesFailed">
        {() => (
          <QelForm id={form} isDirty={neverDirty} onSubmit={onSend} className="documents-adding">
            {above}
            <PickedFilesSection pickedFiles={pickedFiles} ids={ids} />
            {files.length > 0 && (
              <>
                {children}
                <p className="documents-hint">{text(hint)}</p>
              </>
            )}
          </QelForm>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});
