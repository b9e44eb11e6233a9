using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Plays sound on the default audio device. Only one speaker can be open at a time.</summary>
public sealed unsafe class RaylibSpeaker : ISpeaker
{
    /// <summary>Static, because the callback of the audio device has no argument for the object.</summary>
    static Action<Span<float>>? fillBuffer;

    Task opening = Task.CompletedTask;
    AudioStream stream;

    /// <summary>Opens the device in the background, because that can take long.</summary>
    public void Start(Action<Span<float>> fillBuffer) => opening = Task.Run(() => Open(fillBuffer));

    void Open(Action<Span<float>> fillBuffer)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        SilenceAlsa();
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady()) return;

        RaylibSpeaker.fillBuffer = fillBuffer;
        stream = Raylib.LoadAudioStream(Mixer.Rate, sampleSize: 32, channels: 2);
        Raylib.SetAudioStreamCallback(stream, &FillBuffer);
        Raylib.PlayAudioStream(stream);
    }

    /// <summary>Waits at most a second: after a restart of the sound server, the device never finishes closing.</summary>
    public void Dispose() => Task.Run(Close).Wait(TimeSpan.FromSeconds(1));

    void Close()
    {
        opening.Wait();
        if (!Raylib.IsAudioDeviceReady()) return;
        Raylib.UnloadAudioStream(stream);
        Raylib.CloseAudioDevice();
        fillBuffer = null;
    }

    /// <summary>Suppresses ALSA's messages, which would fill the terminal on a machine without a sound card.</summary>
    static void SilenceAlsa()
    {
        if (!NativeLibrary.TryLoad("libasound.so.2", out var alsa)) return;
        if (!NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out var setHandler)) return;
        ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<void>, int>)setHandler)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore() { }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void FillBuffer(void* samples, uint frameCount) => fillBuffer?.Invoke(new Span<float>(samples, (int)frameCount * 2));
}
