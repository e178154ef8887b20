/*
 * Exchanges text with the system's clipboard through NativeWindow; a null pointer reads as empty
 * text.
 */
using System.Runtime.InteropServices;
using Engine;

namespace Amberlea.Desktop;

/// <summary>The device's own clipboard.</summary>
internal sealed class WindowClipboard : Clipboard
{
    public override string Text
    {
        get
        {
            var text = NativeWindow.GetClipboardText();
            var copy = Marshal.PtrToStringUTF8(text) ?? "";
            // Freed only now, because the copy was read from it.
            NativeWindow.Free(text);
            return copy;
        }

        set => _ = NativeWindow.SetClipboardText(value);
    }
}
