import './classic-frames.css';
import { useController } from '@vandrel/framework/controller';
import { DeviceProfile } from '@vandrel/framework/device';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { type ClassicPage, openClassic } from '@vandrel/time/classic';
import { measureStep } from '@vandrel/time/step';
import { observer } from 'mobx-react-lite';
import { type RefObject, useRef, useState } from 'react';
import { ClassicLeaveGuard } from './classic-leave-guard';
import { classicPages } from './classic-pages';
import type { Key } from './texts/en';

/**
 * Shows one page of the classic application. Each page loads when the user first opens it. It then
 * stays in the document while others are shown, so that typed text isn't lost.
 */
export function ClassicFrames({ page }: { page: ClassicPage | undefined }) {
  const text = useText<Key>();
  const leaveGuard = useController(() => new ClassicLeaveGuard());
  // The pages in the order in which they were opened. This order must not change, as a frame
  // reloads when it moves in the document.
  const [openedPages, setOpened] = useState<readonly ClassicPage[]>([]);
  if (DeviceProfile.isPhone) {
    if (!page) return null;
    const description = text(
      'vandrel.app.time.admin.mobileNotification.subHeader',
      text(classicPages[page].title),
    );
    return (
      <QelEmptyStateMessage
        title="vandrel.app.time.admin.mobileNotification.Header"
        description={description}
      />
    );
  }
  if (page && !openedPages.includes(page)) setOpened([...openedPages, page]);
  return openedPages.map((openedPage) => (
    <ClassicFrame
      key={openedPage}
      page={openedPage}
      isShown={openedPage === page}
      leaveGuard={leaveGuard}
    />
  ));
}

interface ClassicFrameProps {
  page: ClassicPage;
  isShown: boolean;
  leaveGuard: ClassicLeaveGuard;
}

const ClassicFrame = observer(function ClassicFrame({
  page,
  isShown,
  leaveGuard,
}: ClassicFrameProps) {
  const text = useText<Key>();
  const frame = useRef<HTMLIFrameElement>(null);
  const { load } = useController(() => new FrameController(page, frame, leaveGuard));
  const { title, place } = classicPages[page];
  return (
    <div id={place} className="time-classic" hidden={!isShown}>
      <QelLoad load={load} header="vandrel.app.time.admin.classic.failed">
        {() => null}
      </QelLoad>
      <iframe
        ref={frame}
        name={place}
        title={text('vandrel.app.time.admin.classic.page', text(title))}
        data-state={load.state}
      />
    </div>
  );
});

class FrameController {
  readonly load = new Load((company: Place['company']) => this.open(company));

  constructor(
    private readonly page: ClassicPage,
    private readonly frame: RefObject<HTMLIFrameElement | null>,
    private readonly leaveGuard: ClassicLeaveGuard,
  ) {}

  connect({ company }: Place) {
    return [this.load.start(company), this.leaveGuard.watch(this.frame.current!)];
  }

  private open(company: Place['company']) {
    const { mark, transaction } = classicPages[this.page];
    const tags = ['admin', mark.toLowerCase(), 'load'];
    return measureStep(`Load [TimeApp ${mark}]`, transaction, tags, () =>
      openClassic(this.frame.current!, this.page, company, transaction),
    );
  }
}
