namespace Trillium.Ports;

/// <summary>Fetches whole files from elsewhere.</summary>
public interface IFileStorage
{
    /// <summary>Copies what lies at an address into a file here. Answers why that failed, and null when all of it came.</summary>
    void Download(Uri address, string path, Action<string?> answer);
}
