import { useController } from '@vandrel/framework/controller';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Candidates, CandidatesController } from './candidates';
import type { HostedViewProps } from './hosted';
import { jobBoardAnalytics, listNames } from './job-board-analytics';
import { PostedJobs, PostedJobsController } from './posted-jobs';
import type { PostedJob } from './records';
import type { Key } from './texts/en';

const PostButton = observer(function PostButton({ posted }: { posted: PostedJobsController }) {
  if (!posted.canPost) return null;
  return (
    <QelButton
      kind="primary"
      icon="cross-plus"
      text="jobs.post"
      onClick={() => posted.post()}
      autoId="hr-posted-jobs.post"
    />
  );
});

export function PostedJobsView({ Header, open }: HostedViewProps) {
  const postedJobs = useController(() => new PostedJobsController(listNames.view));
  return (
    <>
      <Header
        titleKey="jobs.all"
        actions={<PostButton posted={postedJobs} />}
        onBack={() => jobBoardAnalytics.leaveJobs(postedJobs.visibleList)}
      />
      <PostedJobs
        postedJobs={postedJobs}
        onOpen={({ id }) => void open('pjCandidateJobsView', id)}
      />
    </>
  );
}

export function CandidatesView({ Header, of: jobId = '' }: HostedViewProps) {
  const text = useText<Key>();
  const { company } = usePlace();
  const [job, setJob] = useState<PostedJob>();
  const candidates = useController(() => {
    const jobKey = { caid: company?.caid ?? '', jobId };
    return new CandidatesController(() => jobKey, setJob);
  });
  return (
    <>
      <Header
        titleKey={job?.title ?? text('jobs.candidates')}
        information={job?.title && text('jobs.candidates')}
        onBack={() => candidates.trackLeaving('back')}
      />
      <Candidates list={candidates.list} trackFilter={candidates.trackFilter} />
    </>
  );
}

/** The same list in a drawer, for other pages. */
export function PostedJobsDrawer() {
  const postedJobs = useController(() => new PostedJobsController(listNames.drawer));
  const drawer = useController(
    () =>
      new DrawerBase({
        onLeave: ({ cause }) => cause && jobBoardAnalytics.closeJobs(postedJobs.visibleList, cause),
      }),
  );
  const open = ({ id, title }: PostedJob) =>
    void drawer.open('vandrel.app.humanresources.drawers.pjCandidateJobsDrawer', {
      jobId: id,
      jobTitle: title,
    });
  return (
    <DrawerFrame title="jobs.all" actions={<PostButton posted={postedJobs} />}>
      <PostedJobs postedJobs={postedJobs} onOpen={open} />
    </DrawerFrame>
  );
}

export interface CandidatesDrawerContext {
  jobId: string;
  jobTitle?: string;
}

export const CandidatesDrawer = observer(function CandidatesDrawer() {
  const { company } = usePlace();
  const drawer: DrawerBase<CandidatesDrawerContext> = useController(
    () =>
      new DrawerBase<CandidatesDrawerContext>({
        onLeave: ({ cause }) => candidates.trackLeaving(cause),
      }),
  );
  const candidates: CandidatesController = useController(
    () =>
      new CandidatesController(
        () => drawer.context && { caid: company?.caid ?? '', jobId: drawer.context.jobId },
      ),
  );
  return (
    <DrawerFrame
      title={drawer.context?.jobTitle ?? 'jobs.candidates'}
      subtitle={drawer.context?.jobTitle && 'jobs.candidates'}
    >
      <Candidates list={candidates.list} trackFilter={candidates.trackFilter} />
    </DrawerFrame>
  );
});
