import { registerPlugin } from '@capacitor/core'

/** What the phone projects bring themselves: `PhonePlugin` in `android` and `ios`. */
export const Phone = registerPlugin<{
  /** Opens the phone's print dialog for a PDF file. */ printPdf(options: { path: string; name: string }): Promise<void>
  /** Opens what the phone's settings say of this app. */ openSettings(): Promise<void>
}>('Phone')
