using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>Plays the output of the audio renderer. The audio device requests samples on a separate thread.</summary>
internal sealed unsafe class AudioOutput : IAudioDevice
{
    private const int SampleRate = 48000, CloseTimeoutMs = 1000; // Hz, ms

    private static AudioRenderer? _renderer;

    private AudioStream _stream;

    /// <summary>Opens the default audio device. If there is none, logs a message and returns null.</summary>
    public static AudioOutput? Open()
    {
        SuppressAlsaErrors();
        // Suppress raylib's warning. A message is logged below instead.
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitAudioDevice();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        if (Raylib.IsAudioDeviceReady())
            return new AudioOutput();
        Log.Info("No audio device found. The game runs without sound.");
        return null;
    }

    public void Start(AudioRenderer renderer)
    {
        _renderer = renderer;
        _stream = Raylib.LoadAudioStream(SampleRate, 32, 2);
        Raylib.SetAudioStreamCallback(_stream, &FillBuffer);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>Closes the audio device. Uses a separate thread and a timeout, because closing can block forever.</summary>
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
        // Native code calls this method, so exceptions must not escape.
        try
        {
            if (_renderer is { } renderer)
                renderer.Render(stereo);
            else
                stereo.Clear();
        }
        catch (Exception e)
        {
            stereo.Clear();
            _renderer = null;
            Log.Exception(e, "Audio has been stopped because of an error");
        }
    }

    /// <summary>Prevents ALSA from printing errors to the console if there is no sound card.</summary>
    private static void SuppressAlsaErrors()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out nint alsa)
            && NativeLibrary.TryGetExport(alsa, "snd_lib_error_set_handler", out nint setErrorHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<sbyte*, int, sbyte*, int, sbyte*, void>, int>)setErrorHandler)(&IgnoreAlsaError);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void IgnoreAlsaError(sbyte* file, int line, sbyte* function, int error, sbyte* format) { }
}
