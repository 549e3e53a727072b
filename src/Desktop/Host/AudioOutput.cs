using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>Plays what the mixer renders. The device asks for samples on its own thread.</summary>
internal sealed unsafe class AudioOutput : IAudioDevice
{
    private const int SampleRate = 48000, CloseTimeoutMs = 1000; // Hz, ms

    private static AudioRenderer? _renderer;

    private AudioStream _stream;

    /// <summary>Opens the system's sound device; null, with one line, when there is none.</summary>
    public static AudioOutput? Open()
    {
        SilenceAlsa();
        // Its own warning would only say the same as ours.
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (Raylib.IsAudioDeviceReady())
            return new AudioOutput();
        Log.Info("No sound device: the game plays without sound.");
        return null;
    }

    public void Start(AudioRenderer mix)
    {
        _renderer = mix;
        _stream = Raylib.LoadAudioStream(SampleRate, 32, 2);
        Raylib.SetAudioStreamCallback(_stream, &FillBuffer);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>The library waits for the device's thread, which never answers once the sound server has gone. The end of the game does not.</summary>
    public void Stop()
    {
        _renderer = null;
        var closing = new Thread(() =>
        {
            Raylib.UnloadAudioStream(_stream);
            Raylib.CloseAudioDevice();
        })
        { IsBackground = true };
        closing.Start();
        closing.Join(CloseTimeoutMs);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void FillBuffer(void* samples, uint frames)
    {
        var stereo = new Span<float>(samples, (int)frames * 2);
        // An exception must not leave towards the device's thread.
        try
        {
            if (_renderer is { } mix)
                mix.Render(stereo);
            else
                stereo.Clear();
        }
        catch (Exception e)
        {
            stereo.Clear();
            _renderer = null;
            Log.Exception(e, "Sound stops");
        }
    }

    /// <summary>Without a card the library below would fill the console with its search for one.</summary>
    private static void SilenceAlsa()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out nint alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint setErrorHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<sbyte*, int, sbyte*, int, sbyte*, void>, int>)setErrorHandler)(&IgnoreAlsaError);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreAlsaError(sbyte* file, int line, sbyte* function, int error, sbyte* format) { }
}
