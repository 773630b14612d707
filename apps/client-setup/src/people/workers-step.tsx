import './people.css';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { ADD_WORKER_DRAWER, IMPORT_WORKERS_DRAWER, newWorkerTypes } from '@vandrel/people/adding';
import { openPerson } from '@vandrel/people/drawers';
import type { FoundPerson } from '@vandrel/people/search';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { observer } from 'mobx-react-lite';
import { TaskFoot, useTask } from '../frame/task';
import type { Key } from './texts/en';
import { WorkersController } from './workers-controller';

const autoId = 'vandrel.cso.party.addWorkerView';

export const WorkersStep = observer(function WorkersStep() {
  const { caid, cltAcctNbr: clientId } = useTask().company;
  const { people, hasAny, isTooLarge } = useController(() => new WorkersController());
  const open = ({ worker }: FoundPerson) =>
    void openPerson({ ssoCaid: worker?.ssoCAID ?? caid, clientId, weid: worker?.weid ?? '' });
  return (
    <>
      <QelCard
        autoId={autoId}
        header="setup.workers.list"
        description="setup.workers.list.text"
        headerActions={
          <span className="setup-adding">
            <QelButton
              kind="tertiary"
              text="setup.workers.import"
              autoId={`${autoId}.import`}
              onClick={() => openDrawer(IMPORT_WORKERS_DRAWER, { ssoCaid: caid, clientId })}
            />
            <AddMenu isFirst={!hasAny} />
          </span>
        }
      >
        {isTooLarge ? (
          <QelAlert
            status="INFORMATION"
            header="setup.workers.tooMany"
            text="setup.workers.tooMany.text"
          />
        ) : (
          <QelList
            list={people}
            label="setup.workers.list"
            onOpen={open}
            empty={
              <QelEmptyStateMessage
                icon="search_people"
                title="setup.workers.none"
                description="setup.workers.none.text"
              />
            }
          />
        )}
      </QelCard>
      <TaskFoot disabled={!hasAny} />
    </>
  );
});

function AddMenu({ isFirst }: { isFirst: boolean }) {
  const text = useText<Key>();
  const { caid, cltAcctNbr: clientId } = useTask().company;
  return (
    <ZrtPopup activation="menu" alignment="end">
      <ZrtButton
        slot="trigger"
        className="qel-button"
        data-variant={isFirst ? 'primary' : 'secondary'}
        {...autoIdProps(`${autoId}.add`)}
      >
        {text('setup.workers.add')}
      </ZrtButton>
      <ZrtMenu>
        {Object.values(newWorkerTypes).map((addType) => (
          <ZrtMenuitem
            key={addType}
            data-close
            onClick={() => openDrawer(ADD_WORKER_DRAWER, { ssoCaid: caid, clientId, addType })}
          >
            {text(`setup.workers.add.${addType}`)}
          </ZrtMenuitem>
        ))}
      </ZrtMenu>
    </ZrtPopup>
  );
}
