using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Writes WAV files with 16-bit PCM samples.</summary>
static class WaveFile
{
    /// <summary>Writes samples between -1 and 1. Those of the left and right channel alternate.</summary>
    public static void Write(string path, float[] stereo)
    {
        const short pcmFormat = 1, channels = 2, bytesPerSample = 2;
        using var file = new BinaryWriter(File.Create(path));
        file.Write("RIFF"u8);
        file.Write(36 + stereo.Length * bytesPerSample);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write(pcmFormat);
        file.Write(channels);
        file.Write(Mixer.Rate);
        file.Write(Mixer.Rate * channels * bytesPerSample);
        file.Write((short)(channels * bytesPerSample));
        file.Write((short)(8 * bytesPerSample));
        file.Write("data"u8);
        file.Write(stereo.Length * bytesPerSample);
        foreach (var sample in stereo) file.Write((short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
    }
}
