/** Trades a month over a year, the same for each person at every start. */
export const personTrades = (id: number): number => (id * 7) % 45;

export const companyTrades = (tenantId: number): number => personTrades(tenantId) * 3;
