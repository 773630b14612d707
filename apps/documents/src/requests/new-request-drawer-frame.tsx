import '../parts/drawer.css';
import './requests.css';
import { QelAlert } from '@vandrel/framework/kit/alert';
import type { DrawerFrameProps } from '@vandrel/framework/kit/drawer-frame';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { CategoryGone } from '../categories/category-field';
import { buttonIds } from '../parts/button-ids';
import { drawerHeadProps } from '../parts/drawer-head';
import type { NewRequestController } from './new-request-controller';

interface AskingFrameProps<T extends { category: string }>
  extends Pick<DrawerFrameProps, 'title' | 'subtitle'> {
  asking: NewRequestController<T, any>;
  canAsk(value: NoInfer<T>): boolean;
  autoId: string;
  children(value: T): ReactNode;
}

export const NewRequestDrawerFrame = observer(function NewRequestDrawerFrame<
  T extends { category: string },
>(props: AskingFrameProps<T>) {
  const { asking, canAsk, autoId, children, ...frame } = props;
  const { edit, isInDoubt, isCategoryGone } = asking;
  return (
    <EditDrawerFrame
      {...drawerHeadProps(autoId, frame)}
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
    </EditDrawerFrame>
  );
});
