import './stage.css';
import { useController } from '@vandrel/framework/controller';
import { appContext } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { SubappManager } from '@vandrel/framework/subapps';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import type { TabId } from '@vandrel/time/admin-stage';
import { observer } from 'mobx-react-lite';
import { openStage } from '../open-stage';
import { ClassicActions } from './classic-actions';
import { ClassicFrames } from './classic-frames';
import { classicPages } from './classic-pages';
import { loadStageFacts } from './stage-facts';
import { type ClassicAction, stageModel } from './tabs';

export interface ClassicActionContext {
  context: { SelectedTab: TabId | ''; StageRedirectValue: ClassicAction };
}

/** Shows one page of the classic application: employee profiles, configuration or audit trails. */
export const ClassicActionStage = observer(function ClassicActionStage() {
  const { facts, pages, page, show } = useController(() => new ClassicActionController());
  const title = 'app.time.shared.title.timeAndAttendance';
  return (
    <div className="time-stage">
      <QelUnifiedHeader
        titleKey={page ? classicPages[page].title : title}
        breadcrumb={<QelBackLink otherwise={{ title, open: openStage }} />}
        actions={<ClassicActions pages={pages} onOpen={show} />}
      />
      <QelLoad load={facts} header="vandrel.app.time.admin.failed">
        {() => {
          if (!page) return null;
          if (pages.includes(page)) return <ClassicFrames page={page} />;
          return (
            <QelEmptyStateMessage
              title="vandrel.app.time.admin.none.title"
              description="vandrel.app.time.admin.none.text"
            />
          );
        }}
      </QelLoad>
    </div>
  );
});

class ClassicActionController {
  readonly facts = new Load(loadStageFacts);
  page: ClassicAction | undefined = undefined;
  private place: Place | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.place = place;
    // After a reload, or when the user goes back, there is no context. The page is then read from
    // the history entry.
    const load = async (_: unknown, context: unknown) => {
      const requestedPage = appContext<ClassicActionContext>(context)?.context?.StageRedirectValue;
      const page = requestedPage ?? keptScreenState<ClassicAction>('page', place);
      if (page && Object.hasOwn(classicPages, page)) this.show(page);
      else openStage();
    };
    return [
      this.facts.start(place.company),
      inject(SubappManager).registerSubapp(this, { id: place.id, load }),
    ];
  }

  get pages(): readonly ClassicAction[] {
    const { value } = this.facts;
    return value ? stageModel(value, new Set()).actions : [];
  }

  show(page: ClassicAction) {
    this.page = page;
    keepScreenState('page', this.place!, page);
  }
}
