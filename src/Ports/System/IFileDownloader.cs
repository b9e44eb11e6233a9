namespace Trillium.Ports;

/// <summary>Downloads files.</summary>
public interface IFileDownloader
{
    /// <summary>Downloads a file to this path. Calls back with an error message, or null on success.</summary>
    void Download(Uri address, string path, Action<string?> callback);
}
