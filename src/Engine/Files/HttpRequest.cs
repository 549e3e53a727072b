using System.Net;
using System.Net.Http.Headers;
using System.Security.Authentication;
using System.Text;

namespace Frameward.Engine;

/// <summary>An HTTP request and its response. Call <see cref="Send"/> to send the request. Waiting for the request in a coroutine also sends it.</summary>
[ScriptAccessible]
public sealed class HttpRequest : IDisposable, IPendingOperation
{
    private const int MaxBodySizeInMemory = 256 << 20;

    private static readonly HttpClient _client = new(new SocketsHttpHandler
    {
        PooledConnectionLifetime = TimeSpan.Zero, // do not reuse idle connections, because some servers close them without notice
        SslOptions = { EnabledSslProtocols = SslProtocols.Tls12 | SslProtocols.Tls13 },
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly HttpRequestMessage _request;
    private readonly string _url;
    private readonly CancellationTokenSource _cancellation = new();
    private readonly Dictionary<string, string> _responseHeaders = new(StringComparer.OrdinalIgnoreCase);
    private TimeSpan _timeout = Timeout.InfiniteTimeSpan;
    private TimeSpan _idleTimeout = TimeSpan.FromSeconds(30);
    private string? _outputPath;
    private long _maxResponseBytes = long.MaxValue;
    private byte[] _responseBody = [];
    private bool _isSent, _isAccessingOutputFile;
    private long _receivedBytes;

    internal HttpRequest(HttpMethod method, string address, HttpContent? content)
    {
        _url = address;
        _request = new HttpRequestMessage { Method = method, Content = content };
    }

    public bool IsDone { get; private set; }

    /// <summary>The error message, or an empty string if the request succeeded. A status of 400 or above is an error.</summary>
    public string Error { get; private set; } = "";

    /// <summary>Whether the request failed because the response could not be written to the file.</summary>
    public bool HasFileWriteError { get; private set; }

    /// <summary>The HTTP status, or 0 if there was no response.</summary>
    public int Status { get; private set; }

    /// <summary>The response body, available when <see cref="IsDone"/> is true. Always empty if the body is written to a file.</summary>
    public byte[] ResponseBody => IsDone ? _responseBody : [];

    /// <summary>The response body, decoded as UTF-8.</summary>
    public string Text => Encoding.UTF8.GetString(ResponseBody);

    /// <summary>The number of body bytes received so far.</summary>
    public long ReceivedBytes => Interlocked.Read(ref _receivedBytes);

    private bool IsRemote => _url.StartsWith("http", StringComparison.OrdinalIgnoreCase);

    /// <summary>Requests only a range of bytes. <paramref name="last"/> is inclusive, and -1 extends the range to the end of the file.</summary>
    public HttpRequest SetRange(long from, long last = -1)
    {
        _request.Headers.Range = new RangeHeaderValue(from, last < 0 ? null : last);
        return this;
    }

    /// <summary>Sets the time in seconds after which the request fails if the server sends no data. The default is 30.</summary>
    public HttpRequest SetIdleTimeout(float seconds)
    {
        _idleTimeout = TimeSpan.FromSeconds(seconds);
        return this;
    }

    /// <summary>Sets the maximum size of the response body. The request fails if the body is larger.</summary>
    public HttpRequest SetMaxResponseBytes(long bytes)
    {
        _maxResponseBytes = bytes;
        return this;
    }

    /// <summary>Sets the timeout for the whole request, in seconds.</summary>
    public HttpRequest SetTimeout(float seconds)
    {
        _timeout = TimeSpan.FromSeconds(seconds);
        return this;
    }

    /// <summary>
    /// Writes the body to a file instead of memory. Status 200 replaces the file, and status 206 (partial content) appends to it. Other responses do not change
    /// the file.
    /// </summary>
    public HttpRequest SetOutputFile(string path)
    {
        _outputPath = path;
        return this;
    }

    public void Send()
    {
        if (_isSent)
            return;
        _isSent = true;
        Task sendTask = Task.Run(async () =>
        {
            string error = await SendAndGetErrorAsync();
            MainLoop.Post(() =>
            {
                Error = error;
                IsDone = true;
            });
        });
        // With a fixed time step, block until local files are loaded, so that loading takes exactly one frame on every machine.
        if (MainLoop.Timing.IsFixedStep && !IsRemote)
            sendTask.Wait();
    }

    /// <summary>Aborts the request, which then fails with an error.</summary>
    public void Abort() => _cancellation.Cancel();

    /// <summary>Returns a response header, or null if it is missing.</summary>
    public string? GetResponseHeader(string name) => _responseHeaders.GetValueOrDefault(name);

    /// <summary>Aborts the request if it is still running, and releases the response body.</summary>
    public void Dispose()
    {
        _cancellation.Cancel();
        _responseBody = [];
    }

    /// <summary>Sends the request. Returns the error message, or an empty string on success. Can be called from any thread.</summary>
    internal async Task<string> SendAndGetErrorAsync()
    {
        try
        {
            _cancellation.CancelAfter(_timeout);
            if (IsRemote)
                await FetchAsync();
            else
                ReadLocalFile();
            return Status < 400 ? "" : $"The server returned status {Status}.";
        }
        catch (OperationCanceledException)
        {
            return "The request was aborted or took too long.";
        }
        catch (TimeoutException)
        {
            return "The server stopped sending data.";
        }
        catch (Exception e)
        {
            // The type of the exception is not sufficient, because a broken connection can also cause an IOException.
            HasFileWriteError = _isAccessingOutputFile && AtomicFile.IsFileSystemError(e);
            return e.Message;
        }
    }

    private void ReadLocalFile()
    {
        _responseBody = VirtualFileSystem.Read(_url) ?? throw new FileNotFoundException($"{_url} does not exist.");
        _receivedBytes = _responseBody.Length;
        Status = (int)HttpStatusCode.OK;
        if (_outputPath != null)
        {
            using FileStream target = OpenOutputFile(FileMode.Create);
            WriteToOutput(target, _responseBody);
        }
        if (_outputPath != null || _request.Method == HttpMethod.Head)
            _responseBody = [];
    }

    private async Task FetchAsync()
    {
        _request.RequestUri = new Uri(_url);
        using HttpResponseMessage response =
            await _client.SendAsync(_request, HttpCompletionOption.ResponseHeadersRead, _cancellation.Token).WaitAsync(_idleTimeout);
        foreach (var header in response.Headers.Concat(response.Content.Headers))
            _responseHeaders[header.Key] = string.Join(", ", header.Value);
        Status = (int)response.StatusCode;
        if (_outputPath == null)
        {
            var memory = new MemoryStream();
            await CopyBodyAsync(response, memory, Math.Min(_maxResponseBytes, MaxBodySizeInMemory));
            _responseBody = memory.ToArray();
        }
        else if (response.StatusCode is HttpStatusCode.OK or HttpStatusCode.PartialContent)
        {
            await using FileStream target = OpenOutputFile(response.StatusCode == HttpStatusCode.OK ? FileMode.Create : FileMode.Append);
            if (response.Content.Headers.ContentRange is { From: { } from } && from != target.Position)
                throw new InvalidDataException($"The server sent the range from byte {from}, which does not match the end of the file.");
            await CopyBodyAsync(response, target, _maxResponseBytes);
        }
        else if (Status < 400)
        {
            throw new InvalidDataException($"The server returned status {Status}.");
        }
    }

    private FileStream OpenOutputFile(FileMode mode)
    {
        _isAccessingOutputFile = true;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(_outputPath!))!);
        // Without a buffer, errors occur while writing and not when the file is closed.
        var file = new FileStream(_outputPath!, mode, FileAccess.Write, FileShare.Read, bufferSize: 0);
        _isAccessingOutputFile = false;
        return file;
    }

    private void WriteToOutput(Stream to, ReadOnlySpan<byte> data)
    {
        _isAccessingOutputFile = _outputPath != null;
        to.Write(data);
        _isAccessingOutputFile = false;
    }

    private async Task CopyBodyAsync(HttpResponseMessage response, Stream to, long maxBytes)
    {
        using Stream from = await response.Content.ReadAsStreamAsync(_cancellation.Token);
        // Downloads to a file are usually large, so use a larger buffer. Fewer reads mean fewer expensive context switches.
        byte[] buffer = new byte[_outputPath == null ? 64 << 10 : 1 << 20];
        int count;
        while ((count = await from.ReadAsync(buffer, _cancellation.Token).AsTask().WaitAsync(_idleTimeout)) > 0)
        {
            if (Interlocked.Add(ref _receivedBytes, count) > maxBytes)
                throw new InvalidDataException("The response is too large.");
            WriteToOutput(to, buffer.AsSpan(0, count));
        }
    }
}
