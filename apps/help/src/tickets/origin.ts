import { hashQuery } from '@vandrel/framework/hash-query';

/** Where the user was before they opened the tickets. */
export interface TicketOrigin {
  /** The help center from which the user came. The page header links back to it. */
  returnApp: 'HelpCenterAdmApp' | 'HLP_CTR_ADM' | undefined;
  isFromReportingApp: boolean;
  isAboutReprint: boolean;
}

const reportingMarks = ['app=RPTCTR_HTML', 'app=ReportingApp'];
const reprintMark = 'ReprintW2=true';

/**
 * Returns the origin from the page's address. While an application opens, the address still belongs
 * to the previous one, or is the link that the user followed.
 */
export function currentTicketOrigin(): TicketOrigin {
  const { hash } = location;
  const returnApp = (['HelpCenterAdmApp', 'HLP_CTR_ADM'] as const).find((id) =>
    hash.includes(`app=${id}`),
  );
  const isAboutReprint = hash.includes(reprintMark);
  return {
    returnApp: returnApp ?? (sourceInLink() === 'helpCenter' ? 'HelpCenterAdmApp' : undefined),
    isFromReportingApp: isAboutReprint || reportingMarks.some((mark) => hash.includes(mark)),
    isAboutReprint,
  };
}

function sourceInLink(): unknown {
  const { appContext } = hashQuery.read();
  if (!appContext) return undefined;
  try {
    return JSON.parse(String(appContext))?.source;
  } catch (error) {
    console.error('Failed to parse appContext:', error);
    return undefined;
  }
}
