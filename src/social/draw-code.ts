/** The picture of an address as a QR code, made without a service. */
export async function drawCode(address: string): Promise<string> {
  const { renderSVG } = await import('uqr');
  return `data:image/svg+xml,${encodeURIComponent(renderSVG(address))}`;
}
