using System.Net;
using System.Net.Http.Headers;
using System.Security.Authentication;
using System.Text;

namespace Frameward.Engine;

/// <summary>
/// One request and its answer. It starts with <see cref="Send"/> or when a task waits for it. The answer is complete
/// when <see cref="IsDone"/> turns true, at the start of a frame.
/// </summary>
[Scripted]
public sealed class HttpRequest : IDisposable, IPending
{
    private const int MaxBodySize = 256 << 20;

    private static readonly HttpClient _client = new(new SocketsHttpHandler
    {
        PooledConnectionLifetime = TimeSpan.Zero, // plain servers close a connection unannounced, which fails the next request on it
        SslOptions = { EnabledSslProtocols = SslProtocols.Tls12 | SslProtocols.Tls13 },
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly HttpRequestMessage _request;
    private readonly string _address;
    private readonly CancellationTokenSource _cancel = new();
    private readonly Dictionary<string, string> _headers = new(StringComparer.OrdinalIgnoreCase);
    private TimeSpan _timeout = Timeout.InfiniteTimeSpan;
    private TimeSpan _idleTimeout = TimeSpan.FromSeconds(30);
    private string? _file;
    private long _maxBytes = long.MaxValue;
    private byte[] _body = [];
    private bool _sent;
    private long _received;

    internal HttpRequest(HttpMethod method, string address, HttpContent? content)
    {
        _address = address;
        _request = new HttpRequestMessage { Method = method, Content = content };
    }

    public bool IsDone { get; private set; }

    /// <summary>Why it failed; empty when all went well. An answer of status 400 and above is a failure.</summary>
    public string Error { get; private set; } = "";

    /// <summary>It failed because the file of <see cref="AppendTo"/> could not be written.</summary>
    public bool IsStorageError { get; private set; }

    /// <summary>The status of the answer; 0 when there was none.</summary>
    public int Status { get; private set; }

    /// <summary>The body; empty until <see cref="IsDone"/>, or when it went into a file.</summary>
    public byte[] Bytes => IsDone ? _body : [];

    /// <summary>The body as UTF-8.</summary>
    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>Bytes of the body that have arrived so far.</summary>
    public long ReceivedBytes => Interlocked.Read(ref _received);

    private bool IsRemote => _address.StartsWith("http", StringComparison.OrdinalIgnoreCase);

    /// <summary>Asks only for what lies behind the first <paramref name="from"/> bytes, up to and with the byte <paramref name="last"/>.</summary>
    public HttpRequest Range(long from, long last = -1)
    {
        _request.Headers.Range = new RangeHeaderValue(from, last < 0 ? null : last);
        return this;
    }

    /// <summary>A server that sends nothing for so many seconds has gone; 30 unless told otherwise.</summary>
    public HttpRequest SetIdleTimeout(float seconds)
    {
        _idleTimeout = TimeSpan.FromSeconds(seconds);
        return this;
    }

    /// <summary>Breaks an answer off that has more bytes, which is an error.</summary>
    public HttpRequest SetMaxBytes(long bytes)
    {
        _maxBytes = bytes;
        return this;
    }

    /// <summary>Gives up after so many seconds.</summary>
    public HttpRequest SetTimeout(float seconds)
    {
        _timeout = TimeSpan.FromSeconds(seconds);
        return this;
    }

    /// <summary>
    /// Puts the body into a file instead of memory. An answer to <see cref="Range"/> (status 206) continues the file, a
    /// whole one (200) starts it over, and any other leaves it alone.
    /// </summary>
    public HttpRequest AppendTo(string path)
    {
        _file = path;
        return this;
    }

    public void Send()
    {
        if (_sent)
            return;
        _sent = true;
        Task work = Task.Run(async () =>
        {
            string error = await SendAsync();
            MainLoop.Post(() =>
            {
                Error = error;
                IsDone = true;
            });
        });
        // Steady runs show the same frames on every machine, so a file takes one frame however slow the disk is.
        if (MainLoop.Timing.IsFixedStep && !IsRemote)
            work.Wait();
    }

    /// <summary>Ends it with an error.</summary>
    public void Abort() => _cancel.Cancel();

    /// <summary>A header of the answer.</summary>
    public string? Header(string name) => _headers.GetValueOrDefault(name);

    /// <summary>Aborts it if it still runs, and lets go of the answer.</summary>
    public void Dispose()
    {
        _cancel.Cancel();
        _body = [];
    }

    /// <summary>All of it, on whatever thread; answers the error.</summary>
    internal async Task<string> SendAsync()
    {
        try
        {
            _cancel.CancelAfter(_timeout);
            if (IsRemote)
                await Fetch();
            else
                ReadLocation();
            return Status < 400 ? "" : $"The server answered {Status}.";
        }
        catch (OperationCanceledException)
        {
            return "The request was aborted or took too long.";
        }
        catch (TimeoutException)
        {
            return "The server fell silent.";
        }
        catch (Exception e)
        {
            IsStorageError = _file != null && e is UnauthorizedAccessException or (IOException { InnerException: null } and not HttpIOException);
            return e.Message;
        }
    }

    private void ReadLocation()
    {
        _body = FileLocations.Read(_address) ?? throw new FileNotFoundException($"{_address} does not exist.");
        _received = _body.Length;
        Status = (int)HttpStatusCode.OK;
        if (_file != null)
        {
            using FileStream target = OpenFile(FileMode.Create);
            target.Write(_body);
        }
        if (_file != null || _request.Method == HttpMethod.Head)
            _body = [];
    }

    private async Task Fetch()
    {
        _request.RequestUri = new Uri(_address);
        using HttpResponseMessage answer =
            await _client.SendAsync(_request, HttpCompletionOption.ResponseHeadersRead, _cancel.Token).WaitAsync(_idleTimeout);
        foreach (var header in answer.Headers.Concat(answer.Content.Headers))
            _headers[header.Key] = string.Join(", ", header.Value);
        Status = (int)answer.StatusCode;
        if (_file == null)
        {
            var memory = new MemoryStream();
            await Copy(answer, memory, Math.Min(_maxBytes, MaxBodySize));
            _body = memory.ToArray();
        }
        else if (answer.StatusCode is HttpStatusCode.OK or HttpStatusCode.PartialContent)
        {
            await using FileStream target = OpenFile(answer.StatusCode == HttpStatusCode.OK ? FileMode.Create : FileMode.Append);
            if (answer.Content.Headers.ContentRange is { From: { } from } && from != target.Position)
                throw new InvalidDataException($"The server sent the part from byte {from}, which does not continue the file.");
            await Copy(answer, target, _maxBytes);
        }
        else if (Status < 400)
        {
            throw new InvalidDataException($"The server answered {Status}.");
        }
    }

    private FileStream OpenFile(FileMode mode)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(_file!))!);
        return new FileStream(_file!, mode, FileAccess.Write);
    }

    private async Task Copy(HttpResponseMessage answer, Stream to, long most)
    {
        using Stream from = await answer.Content.ReadAsStreamAsync(_cancel.Token);
        // Each piece costs a change of thread, which on a busy machine takes longer than the copy.
        byte[] buffer = new byte[_file == null ? 64 << 10 : 1 << 20];
        int count;
        while ((count = await from.ReadAsync(buffer, _cancel.Token).AsTask().WaitAsync(_idleTimeout)) > 0)
        {
            if (Interlocked.Add(ref _received, count) > most)
                throw new InvalidDataException("The answer is too large.");
            to.Write(buffer, 0, count);
        }
    }
}
