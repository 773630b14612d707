/*
 * Shows the progress indicator on the first load, on a later load with the `spinner` skin, and
 * when done.
 */
import { QelProgressIndicator } from '@vandrel/framework/kit/progress-indicator';
import type { Page } from '../page';

/**
 * The same content in all states, so only the indicator differs.
 */
const content = <p>Nobody is late or absent.</p>;

export const page: Page = {
  states: {
    'Loading for the first time': () => (
      <QelProgressIndicator className="zrt-flex">{content}</QelProgressIndicator>
    ),
    'Loading again': () => (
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
