/** Two of the sample companies. */
export const bakery = { caid: 'A10071', displayId: '0071 4482', displayName: 'Juniper & Finch Bakery' };
export const catering = { caid: 'A10088', displayId: '0088 1720', displayName: 'Finch Street Catering' };
