import type { DrawerFrameProps } from '@vandrel/framework/kit/drawer-frame';
import { translatedContent } from '@vandrel/framework/kit/localize';

export const drawerHeadProps = (
  autoId: string,
  { title, subtitle }: Pick<DrawerFrameProps, 'title' | 'subtitle'>,
) => ({
  title: <span data-vndlautoid={`${autoId}.title`}>{translatedContent(title)}</span>,
  subtitle: subtitle && (
    <span data-vndlautoid={`${autoId}.subtitle`}>{translatedContent(subtitle)}</span>
  ),
});
