/** The plates of a text that joins them with either comma, each of them once. */
export function splitPlates(text: string | null | undefined): string[] {
  const plates = (text ?? '').split(/[,，]/).map((plate) => plate.trim());
  return [...new Set(plates.filter(Boolean))];
}
