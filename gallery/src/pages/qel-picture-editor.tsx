/*
 * Shows the picture editor round for a person, with a fixed width and height for a company logo,
 * and without cropping.
 */
import { QelPictureEditor } from '@vandrel/framework/kit/picture-editor';
import type { Page } from '../page';

/**
 * Edited pictures are dropped.
 */
const ignore = () => undefined;

/**
 * The logo of 480 by 160 is three times as wide as high. The uncropped variant gives no size and
 * limits the type and size of the file instead.
 */
export const page: Page = {
  states: {
    'For a person': () => (
      <QelPictureEditor className="zrt-flex" label="Profile picture" isRound onChange={ignore} />
    ),
    'For a company': () => (
      <QelPictureEditor
        className="zrt-flex"
        label="Company logo"
        width={480}
        height={160}
        keepsTransparency
        onChange={ignore}
      />
    ),
    'The whole picture, without cropping': () => (
      <QelPictureEditor
        className="zrt-flex"
        label="Company logo"
        accept=".png,.jpg,.jpeg"
        maxSizeMb={5}
        keepsTransparency
        isWhole
        onChange={ignore}
      />
    ),
  },
};
