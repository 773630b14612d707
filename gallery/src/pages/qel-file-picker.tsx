/*
 * Shows the file picker for one image, for up to three files and disabled.
 */
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import type { Page } from '../page';

/**
 * Chosen and removed files go nowhere: the page passes no list of files back.
 */
const ignore = () => undefined;

export const page: Page = {
  states: {
    'One file': () => (
      <QelFilePicker
        className="zrt-flex"
        label="Company logo"
        accept="image/*"
        maxSizeMb={5}
        onFiles={ignore}
        onRemove={ignore}
      />
    ),
    'Several files': () => (
      <QelFilePicker
        className="zrt-flex"
        multiple
        maxCount={3}
        maxSizeMb={25}
        onFiles={ignore}
        onRemove={ignore}
      />
    ),
    // Without `onRemove`, since nothing can be chosen here.
    Disabled: () => <QelFilePicker className="zrt-flex" disabled onFiles={ignore} />,
  },
};
