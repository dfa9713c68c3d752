/*
 * Prints the start message, with addresses built from the platform's origin and the sample
 * accounts with their password.
 */
import { SAMPLE_ACCOUNTS, SAMPLE_PASSWORD } from './world/accounts';
import type { Platform } from './server';

/** What a person needs who has just typed the start command. */
export function printWelcome({ origin }: Platform): void {
  // Padding login names to 10 places lines up the phone numbers.
  const accounts = SAMPLE_ACCOUNTS.map((one) => `  ${one.LoginName.padEnd(10)} ${one.HandPhone}   ${one.TrueName}`);
  console.log(`
材驿通 is running.

  Platform page   ${origin}/          accounts, SMS codes
  Phone build     ${origin}/app/      add ?shell=ios for the iPhone
  Web variant     ${origin}/h5/

Test accounts, all with the password ${SAMPLE_PASSWORD}:
${accounts.join('\n')}

Ctrl+C stops it.`);
}
