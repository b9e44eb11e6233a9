namespace Trillium.Ports;

public interface IFileDownloader
{
    /// <summary>Calls back with an error message, or null on success.</summary>
    void Download(Uri address, string path, Action<string?> callback);
}
