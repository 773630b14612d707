import { analytics } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { expiryDimensions, ofFiles } from '../analytics';
import { CategoryService } from '../data/category-service';
import type { Expiry } from '../sharing/expiry';
import type { Visibility } from '../sharing/paper-fields';

/** Dimension 154 has the number of documents in both lists. */
export const personAnalytics = analytics(
  { category: 'Documents', area: 'People', where: 'People: Documents Drawer' },
  {
    show: (waiting: number, others: number) => ({
      action: 'View Documents List',
      label: 'People Drawer',
      52: `${waiting} Needs Upload`,
      shown: `${others} Document(s)`,
      total: `${others} Document(s)`,
      summary: `${waiting} Needs Attention Document(s), ${others} Other Document(s)`,
    }),
    /** Sent when documents were added, with their settings. */
    add: (
      files: readonly { extension: string }[],
      category: string,
      expiry: Expiry,
      { isVisible, visibleFrom }: Visibility,
    ) =>
      [
        ...expiryDimensions(expiry),
        { label: isVisible ? 'Share with Worker' : 'Share with No One' },
        ...(isVisible && visibleFrom ? [{ label: 'Add View Date' }] : []),
        {
          label: `Assign Category: ${inject(CategoryService).nameOf(category) ?? 'Unknown category'}`,
        },
      ].map((chosen) => ({
        ...ofFiles(files),
        ...chosen,
        action: 'Add Document: Selections',
        where: 'People: Add Documents',
        subject: inject(CategoryService).nameOf(category),
        113: 'Document',
      })),
  },
);
