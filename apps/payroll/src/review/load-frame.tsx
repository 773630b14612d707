import { QelReusableErrorInline } from '@vandrel/framework/kit/reusable-error';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { PageLoad } from './page-load';
import type { Key } from './texts/en';

interface LoadFrameProps {
  load: PageLoad<unknown>;
  header: Key;
  text: Key;
  children: ReactNode;
}

/** In place of what a load brings: that it is on its way, or why it is not there. */
export const LoadFrame = observer(function LoadFrame({ load, header, text, children }: LoadFrameProps) {
  if (load.state === 'failed') return <QelReusableErrorInline header={header} text={text} onRetry={load.run} />;
  return load.state === 'loading' ? <ZrtSkeletalLoader /> : children;
});
