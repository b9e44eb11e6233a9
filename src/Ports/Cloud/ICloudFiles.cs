using Trillium.Cloud;

namespace Trillium.Ports;

/// <summary>Larger things that everybody may fetch.</summary>
public interface ICloudFiles
{
    void Download(string name, int largestSize, Action<Answer<byte[]>> answer);
}
