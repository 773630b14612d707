import { QelProgressIndicator } from '@vandrel/framework/kit/progress-indicator';
import type { Page } from '../page';

const content = <p>Nobody is late or absent.</p>;

export const page: Page = {
  states: {
    'Before anything is there': () => (
      <QelProgressIndicator className="zrt-flex">{content}</QelProgressIndicator>
    ),
    'Over what is there': () => (
      <QelProgressIndicator className="zrt-flex" skin="spinner" done={false}>
        {content}
      </QelProgressIndicator>
    ),
    Done: () => (
      <QelProgressIndicator className="zrt-flex" done>
        {content}
      </QelProgressIndicator>
    ),
  },
};
