import '../parts/drawer.css';
import './requests.css';
import { QelAlert } from '@vandrel/framework/kit/alert';
import type { DrawerFrameProps } from '@vandrel/framework/kit/drawer-frame';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { CategoryGone } from '../categories/category-field';
import { buttonIds } from '../parts/button-ids';
import { headOf } from '../parts/drawer-head';
import type { Asking } from './asking';

interface AskingFrameProps<T extends { category: string }> extends Pick<DrawerFrameProps, 'title' | 'subtitle'> {
  asking: Asking<T, any>;
  canAsk(value: NoInfer<T>): boolean;
  autoId: string;
  children(value: T): ReactNode;
}

/** A drawer in which people are asked for a document. */
export const AskingFrame = observer(function AskingFrame<T extends { category: string }>(props: AskingFrameProps<T>) {
  const { asking, canAsk, autoId, children, ...frame } = props;
  const { edit, isInDoubt, isCategoryGone } = asking;
  return (
    <EditFrame
      {...headOf(autoId, frame)}
      edit={edit}
      ids={buttonIds(autoId)}
      save="documents.request.send"
      canSave={edit.value !== undefined && canAsk(edit.value)}
    >
      {(value) => (
        <fieldset className="documents-drawer" disabled={isInDoubt}>
          {isCategoryGone && <CategoryGone autoId={`${autoId}.nonExistingCategoryAlert`} />}
          {isInDoubt && (
            <QelAlert
              status="WARNING"
              header="documents.request.inDoubt.header"
              text="documents.request.inDoubt.text"
              autoId={`${autoId}.inDoubt`}
            />
          )}
          {children(value)}
        </fieldset>
      )}
    </EditFrame>
  );
});
