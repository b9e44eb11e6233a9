using System.ComponentModel;
using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Ports;

public sealed class SystemBrowser : IBrowser
{
    public bool Open(string address)
    {
        // Allow only web and email addresses: for others, the system could start a program.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("https" or "http" or "mailto")) return false;
        try
        {
            using var _ = Process.Start(new ProcessStartInfo(uri.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception error) when (error is Win32Exception or InvalidOperationException or PlatformNotSupportedException)
        {
            Log.Warn($"Cannot open {uri.Scheme} addresses: {error.Message}");
            return false;
        }
    }
}
