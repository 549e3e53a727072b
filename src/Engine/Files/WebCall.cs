using System.Net;
using System.Net.Http.Headers;
using System.Security.Authentication;
using System.Text;

namespace Frameward.Engine;

/// <summary>
/// One request and its answer. It starts with <see cref="Send"/> or when a task waits for it. The answer is complete
/// when <see cref="Done"/> turns true, at the start of a frame.
/// </summary>
public sealed class WebCall : IDisposable, IPending
{
    private const int LargestBody = 256 << 20;

    /// <summary>A server that sends nothing for so long has gone.</summary>
    private static readonly TimeSpan longestSilence = TimeSpan.FromSeconds(30);

    private static readonly HttpClient client = new(new SocketsHttpHandler
    {
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        SslOptions = { EnabledSslProtocols = SslProtocols.Tls12 | SslProtocols.Tls13 },
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private readonly HttpRequestMessage request;
    private readonly string address;
    private readonly CancellationTokenSource cancel = new();
    private readonly Dictionary<string, string> headers = new(StringComparer.OrdinalIgnoreCase);
    private TimeSpan timeOut = Timeout.InfiniteTimeSpan;
    private string? file;
    private byte[] body = [];
    private bool sent;
    private long received;

    internal WebCall(HttpMethod method, string address, HttpContent? content)
    {
        this.address = address;
        request = new HttpRequestMessage { Method = method, Content = content };
    }

    public bool Done { get; private set; }

    /// <summary>Why it failed; empty when all went well. An answer of status 400 and above is a failure.</summary>
    public string Error { get; private set; } = "";

    /// <summary>The status of the answer; 0 when there was none.</summary>
    public int Status { get; private set; }

    /// <summary>The body; empty until <see cref="Done"/>, or when it went into a file.</summary>
    public byte[] Bytes => Done ? body : [];

    /// <summary>The body as UTF-8.</summary>
    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>Bytes of the body that have arrived so far.</summary>
    public long Received => Interlocked.Read(ref received);

    /// <summary>Asks only for what lies behind the first <paramref name="from"/> bytes.</summary>
    public WebCall Range(long from)
    {
        request.Headers.Range = new RangeHeaderValue(from, null);
        return this;
    }

    /// <summary>Gives up after so many seconds.</summary>
    public WebCall TimeOut(float seconds)
    {
        timeOut = TimeSpan.FromSeconds(seconds);
        return this;
    }

    /// <summary>
    /// Puts the body into a file instead of memory. An answer to <see cref="Range"/> (status 206) continues the file, a
    /// whole one (200) starts it over, and any other leaves it alone.
    /// </summary>
    public WebCall AppendTo(string path)
    {
        file = path;
        return this;
    }

    public void Send()
    {
        if (sent)
            return;
        sent = true;
        Task.Run(async () =>
        {
            string error = await Perform();
            Loop.Post(() =>
            {
                Error = error;
                Done = true;
            });
        });
    }

    /// <summary>Ends it with an error.</summary>
    public void Abort() => cancel.Cancel();

    /// <summary>A header of the answer.</summary>
    public string? Header(string name) => headers.GetValueOrDefault(name);

    /// <summary>Aborts it if it still runs, and lets go of the answer.</summary>
    public void Dispose()
    {
        cancel.Cancel();
        body = [];
    }

    /// <summary>All of it, on whatever thread; answers the error.</summary>
    internal async Task<string> Perform()
    {
        try
        {
            cancel.CancelAfter(timeOut);
            if (address.StartsWith("http", StringComparison.OrdinalIgnoreCase))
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
            return e.Message;
        }
    }

    private void ReadLocation()
    {
        body = Locations.Read(address) ?? throw new FileNotFoundException($"{address} does not exist.");
        received = body.Length;
        Status = (int)HttpStatusCode.OK;
        if (file != null)
        {
            using FileStream target = OpenFile(FileMode.Create);
            target.Write(body);
        }
        if (file != null || request.Method == HttpMethod.Head)
            body = [];
    }

    private async Task Fetch()
    {
        request.RequestUri = new Uri(address);
        using HttpResponseMessage answer =
            await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, cancel.Token).WaitAsync(longestSilence);
        foreach (var header in answer.Headers.Concat(answer.Content.Headers))
            headers[header.Key] = string.Join(", ", header.Value);
        Status = (int)answer.StatusCode;
        if (file == null)
        {
            var memory = new MemoryStream();
            await Copy(answer, memory, LargestBody);
            body = memory.ToArray();
        }
        else if (answer.StatusCode is HttpStatusCode.OK or HttpStatusCode.PartialContent)
        {
            await using FileStream target = OpenFile(answer.StatusCode == HttpStatusCode.OK ? FileMode.Create : FileMode.Append);
            if (answer.Content.Headers.ContentRange is { From: { } from } && from != target.Position)
                throw new InvalidDataException($"The server sent the part from byte {from}, which does not continue the file.");
            await Copy(answer, target, long.MaxValue);
        }
        else if (Status < 400)
        {
            throw new InvalidDataException($"The server answered {Status}.");
        }
    }

    private FileStream OpenFile(FileMode mode)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file!))!);
        return new FileStream(file!, mode, FileAccess.Write);
    }

    private async Task Copy(HttpResponseMessage answer, Stream to, long most)
    {
        using Stream from = await answer.Content.ReadAsStreamAsync(cancel.Token);
        byte[] buffer = new byte[64 << 10];
        int count;
        while ((count = await from.ReadAsync(buffer, cancel.Token).AsTask().WaitAsync(longestSilence)) > 0)
        {
            if (Interlocked.Add(ref received, count) > most)
                throw new InvalidDataException("The answer is too large.");
            await to.WriteAsync(buffer.AsMemory(0, count), cancel.Token);
        }
    }
}
