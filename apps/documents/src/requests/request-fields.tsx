import type { Day } from '@vandrel/core/day';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import type { Load } from '@vandrel/framework/load';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import type { ReactNode } from 'react';
import { CategoryField } from '../categories/category-field';
import type { Category } from '../data/category-service';
import { OptionalDayField } from '../sharing/day-field';

const longestTitle = 100;
const longestMessage = 1000;

export interface RequestDetails {
  title: string;
  message: string;
  category: string;
}

export const isRequestComplete = ({ title, category }: RequestDetails): boolean =>
  title.trim() !== '' && category !== '';

interface RequestFieldsProps {
  value: RequestDetails;
  categories: Load<readonly Category[], any>;
  /** True for a request to many people. It can only use the categories that all companies have. */
  isForMany?: boolean;
  autoId: string;
  onChange(request: Partial<RequestDetails>): void;
  /** The fields for the due date and for the people who are asked. */
  children: ReactNode;
}

export const RequestFields = ({
  value,
  categories,
  isForMany,
  autoId,
  onChange,
  children,
}: RequestFieldsProps) => (
  <>
    <QelField
      name="title"
      label="documents.request.what"
      required
      value={value.title}
      error="documents.request.whatMissing"
      autoId={`${autoId}.title`}
      onChange={(title) => onChange({ title })}
    >
      {(control) => <input {...control} maxLength={longestTitle} />}
    </QelField>
    <QelLoad load={categories} header="documents.categoriesFailed">
      {(all) => (
        <CategoryField
          categories={all.filter(({ id, customCategory, isCategoryRestrictedByAccess }) => {
            if (id === value.category) return true;
            return !isCategoryRestrictedByAccess && !(isForMany && customCategory);
          })}
          value={value.category}
          autoId={`${autoId}.categoryselector`}
          onChange={(category) => onChange({ category })}
        />
      )}
    </QelLoad>
    {children}
    <QelField
      name="message"
      label="documents.request.message"
      value={value.message}
      autoId={`${autoId}.message`}
      onChange={(message) => onChange({ message })}
    >
      {(control) => (
        <>
          <textarea {...control} rows={4} maxLength={longestMessage} />
          <ZrtCharcount slot="end" max={longestMessage} />
        </>
      )}
    </QelField>
  </>
);

interface DueFieldProps {
  name: string;
  value?: Day;
  min?: Day;
  autoId: string;
  onChange(due?: Day): void;
}

export const DueField = ({ autoId, ...props }: DueFieldProps) => (
  <OptionalDayField {...props} label="documents.request.due" autoId={`${autoId}.dueDate`} />
);
