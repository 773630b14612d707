import { analytics } from '@vandrel/framework/analytics';
import { inject } from '@vandrel/framework/injector';
import { expiryDimensions, fileDimensions } from '../analytics';
import { CategoryService } from '../data/category-service';
import type { Expiry } from '../sharing/expiry';
import type { Visibility } from '../sharing/person-document-fields';

/** Dimension 154 has the number of documents in both lists. */
export const personAnalytics = analytics(
  { category: 'Documents', area: 'People', where: 'People: Documents Drawer' },
  {
    show: (waitingCount: number, otherCount: number) => ({
      action: 'View Documents List',
      label: 'People Drawer',
      52: `${waitingCount} Needs Upload`,
      shown: `${otherCount} Document(s)`,
      total: `${otherCount} Document(s)`,
      summary: `${waitingCount} Needs Attention Document(s), ${otherCount} Other Document(s)`,
    }),
    /** Sent when documents were added, with their settings. */
    add: (
      files: readonly { extension: string }[],
      category: string,
      expiry: Expiry,
      { isVisible, visibleFrom }: Visibility,
    ) => {
      const categoryName = inject(CategoryService).nameOf(category);
      const settings = [
        ...expiryDimensions(expiry),
        { label: isVisible ? 'Share with Worker' : 'Share with No One' },
        ...(isVisible && visibleFrom ? [{ label: 'Add View Date' }] : []),
        { label: `Assign Category: ${categoryName ?? 'Unknown category'}` },
      ];
      return settings.map((setting) => ({
        ...fileDimensions(files),
        ...setting,
        action: 'Add Document: Selections',
        where: 'People: Add Documents',
        subject: categoryName,
        113: 'Document',
      }));
    },
  },
);
