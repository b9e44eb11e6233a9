using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Plays sound on the default audio device, and opens it again after a restart of the sound server. Only one speaker can be open at a
/// time.</summary>
public sealed unsafe class RaylibSpeaker : ISpeaker
{
    /// <summary>Linux's signal for a terminal that was resized, which the game does not use.</summary>
    const int SIGWINCH = 28;

    static readonly TimeSpan checkInterval = TimeSpan.FromSeconds(2), closeTimeout = TimeSpan.FromSeconds(1);

    /// <summary>Static, like the next two fields, because the callback of the audio device has no argument for the object.</summary>
    static Action<Span<float>>? fillBuffer;
    /// <summary>Whether the device has asked for samples since the last check.</summary>
    static volatile bool isPlaying;
    /// <summary>Linux's id of the thread that asks for samples.</summary>
    static volatile int audioThreadId;

    readonly ManualResetEventSlim isClosing = new();
    Task running = Task.CompletedTask;
    AudioStream stream;

    /// <summary>Opens the device in the background, because that can take long.</summary>
    public void Start(Action<Span<float>> fillBuffer)
    {
        RaylibSpeaker.fillBuffer = fillBuffer;
        running = Task.Factory.StartNew(Run, TaskCreationOptions.LongRunning);
    }

    /// <summary>Waits for the device, but not for a sound server that hangs.</summary>
    public void Dispose()
    {
        isClosing.Set();
        running.Wait(closeTimeout);
    }

    void Run()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        SilenceAlsa();
        Open();
        // Without a device at the start, the game stays silent.
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Warn("There is no sound, because no audio device was found. Connect one, then start the game again.");
            return;
        }
        while (!isClosing.Wait(checkInterval))
        {
            if (!isPlaying)
            {
                Close();
                Open();
            }
            isPlaying = false;
        }
        Close();
    }

    void Open()
    {
        Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady()) return;
        stream = Raylib.LoadAudioStream(Mixer.Rate, sampleSize: 32, channels: 2);
        Raylib.SetAudioStreamCallback(stream, &FillBuffer);
        Raylib.PlayAudioStream(stream);
    }

    void Close()
    {
        if (!Raylib.IsAudioDeviceReady()) return;
        Raylib.UnloadAudioStream(stream);
        using var interrupts = OperatingSystem.IsLinux() ? new Timer(_ => InterruptAudioThread(), null, 100, 100) : null;
        Raylib.CloseAudioDevice();
    }

    /// <summary>After a restart of the sound server, the audio thread waits for messages that never come, and the device could never be closed.
    /// Interrupts the wait.</summary>
    static void InterruptAudioThread()
    {
        // Only a signal with a handler interrupts the call.
        using var handler = PosixSignalRegistration.Create((PosixSignal)SIGWINCH, _ => { });
        tgkill(Environment.ProcessId, audioThreadId, SIGWINCH);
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
    static void FillBuffer(void* samples, uint frameCount)
    {
        isPlaying = true;
        if (OperatingSystem.IsLinux()) audioThreadId = gettid();
        fillBuffer?.Invoke(new Span<float>(samples, (int)frameCount * 2));
    }

    [DllImport("libc")]
    static extern int gettid();

    [DllImport("libc")]
    static extern int tgkill(int process, int thread, int signal);
}
