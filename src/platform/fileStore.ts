/** The files that the app keeps in a browser. */
function run<T>(mode: IDBTransactionMode, act: (files: IDBObjectStore) => IDBRequest<T>) {
  return new Promise<T>((resolve, reject) => {
    const opening = indexedDB.open('files')
    // Runs only while the browser has no such database yet, and before `onsuccess`, which needs
    // the store.
    opening.onupgradeneeded = () => opening.result.createObjectStore('files')
    opening.onerror = () => reject(opening.error)
    opening.onsuccess = () => {
      const transaction = opening.result.transaction('files', mode)
      const request = act(transaction.objectStore('files'))
      // A failed request aborts its transaction, so its error arrives here too.
      transaction.onabort = () => reject(transaction.error)
      // Waits for the transaction, not just the request: a write can still be undone until then.
      transaction.oncomplete = () => {
        opening.result.close()
        resolve(request.result)
      }
    }
  })
}

export const fileStore = {
  list: () => run<File[]>('readonly', (files) => files.getAll()),
  read: (name: string) => run<File | undefined>('readonly', (files) => files.get(name)),
  // The name is the key: a second `a.pdf` replaces the first.
  write: (file: File) => run('readwrite', (files) => files.put(file, file.name)),
  remove: (name: string) => run('readwrite', (files) => files.delete(name)),
}
