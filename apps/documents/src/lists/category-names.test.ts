import { ErrorHandler } from '@vandrel/framework/error-displays';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import type { DocumentRecord } from '../data/records';
import { categoriesOrNone, categoryColumn } from './category-names';

test.each([
  [404, undefined],
  [500, 'documents.categoriesFailed'],
])(
  'If the categories fail with status %i, their names stay empty instead of showing ids, and the error is %s',
  async (status, error) => {
    const { conditions } = signInToSandbox('admin');
    conditions.add({ address: 'categories/company', status });
    const show = vi.spyOn(inject(ErrorHandler).displays, 'show');
    const categories = await categoriesOrNone('A10071', 'COMPANY', 'list');
    expect(show.mock.lastCall?.[1]).toBe(error);

    const { texts, value } = categoryColumn(categories);
    expect(value({ category: '4' } as DocumentRecord)).toBeUndefined();
    expect(texts[value({ category: 'FORMS' } as DocumentRecord)!]).toBe('documents.category.FORMS');
  },
);
