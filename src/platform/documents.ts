import { Device } from '@modules/device';

/**
 * Makes a document that another app lends a file of this one, with this name, and gives its address. What is a file
 * already stays where it is. The name is one piece of a path.
 */
export async function keepDocument(uri: string, name: string): Promise<string> {
  return uri.startsWith('content:') && Device ? Device.copyDocument(uri, name) : uri;
}
