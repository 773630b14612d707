import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { type MarkRecord, Tracker } from '@vandrel/framework/tracking';

/**
 * Whose picture it is, and from where the drawer was opened. `key` is the user's id or the
 * company's `caid`.
 */
export interface PictureDrawerContext {
  kind: 'user' | 'company';
  key: string;
  source: string;
}

/**
 * The mark that is set when the drawer opens. It measures the time until the new picture is saved.
 */
export const pictureUpdateMark = 'Avatar Update Clicked';

const category = 'People';
const unknown = 'Unknown';
const labelOf = ({ kind }: PictureDrawerContext) =>
  kind === 'user' ? 'Personal Profile Image' : 'Company Profile Image';

const savedAtKey = ({ key }: PictureDrawerContext) => `picture saved ${key}`;
const dayLength = 86_400_000;
/** Returns the days since the last change. It only knows changes in this browser. */
function daysSinceSaved(context: PictureDrawerContext): number | undefined {
  const savedAt = inject(LocalStorage).get<number>(savedAtKey(context));
  return savedAt === undefined ? undefined : Math.floor((Date.now() - savedAt) / dayLength);
}

const fire = (action: string, context: PictureDrawerContext, dimensions: MarkRecord) =>
  Tracker.events.fire(action, {
    category,
    label: labelOf(context),
    dimension31: context.source,
    dimension32: 'Update Image Drawer',
    dimension74: unknown,
    ...dimensions,
  });

export const pictureAnalytics = {
  chosen: (context: PictureDrawerContext) =>
    fire('Browse For Image', context, {
      dimension34: unknown,
      dimension121: unknown,
      dimension151: 'Image Step 2',
    }),
  cleared: (context: PictureDrawerContext) => fire('Switch Browsed Image', context, {}),
  /** Saves the picture, and reports the result and the duration to analytics. */
  async saving<T>(context: PictureDrawerContext, save: () => Promise<T>): Promise<T> {
    const { source } = context;
    const label = labelOf(context);
    const dimension68 = daysSinceSaved(context);
    const sharedDimensions = {
      category,
      dimension31: source,
      dimension32: `${source}: Update Image Drawer`,
      dimension68,
      dimension74: unknown,
      dimension151: '2. Save Image',
    };
    const saveMark = `Save ${label} --> Image Saved`;
    const measure = `Update ${label} Clicked --> Save ${label} Clicked`;
    Tracker.marks.start(saveMark, {
      ...sharedDimensions,
      label: 'Performance',
      variable: saveMark,
    });
    Tracker.marks.measure(measure, pictureUpdateMark, undefined, {
      ...sharedDimensions,
      label: 'User Workflow',
      variable: measure,
    });
    const end = (dimension33: 'Success' | 'Fail') => {
      Tracker.marks.stop(saveMark, {
        ...sharedDimensions,
        label: 'Performance',
        variable: saveMark,
        dimension33,
      });
      fire('Update Image: Save', context, {
        dimension33,
        dimension68,
        dimension151: `Update ${source} Image Step 3/3: Click "Save"`,
      });
    };
    try {
      const result = await save();
      inject(LocalStorage).set(savedAtKey(context), Date.now());
      end('Success');
      return result;
    } catch (error) {
      end('Fail');
      throw error;
    }
  },
};
