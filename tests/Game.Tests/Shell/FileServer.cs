using System.Net;

namespace Frameward.Game.Tests.Shell;

/// <summary>A local web server for tests. It serves files from memory and records the requests.</summary>
public sealed class FileServer : IDisposable
{
    private readonly HttpListener _listener;

    public FileServer()
    {
        for (int port = 18600; ; port++)
        {
            _listener = new HttpListener();
            Root = $"http://127.0.0.1:{port}";
            _listener.Prefixes.Add(Root + "/");
            try
            {
                _listener.Start();
                break;
            }
            catch (HttpListenerException) when (port < 18700) { }
        }
        _ = Serve();
    }

    public string Root { get; }

    public Dictionary<string, byte[]> Files { get; } = [];

    public List<string> Requests { get; } = [];

    public TaskCompletionSource<string> FirstPostRequest { get; } = new();

    /// <summary>Whether range requests are supported. Otherwise the complete file is sent.</summary>
    public bool SupportsRangeRequests { get; set; }

    /// <summary>The path of a file whose transfer stalls halfway while the connection stays open.</summary>
    public string? StalledFile { get; set; }

    /// <summary>The path of a file for which the server aborts the connection halfway through the transfer.</summary>
    public string? InterruptedFile { get; set; }

    /// <summary>The file length in responses to HEAD requests, or null for the actual length.</summary>
    public long? ReportedLength { get; set; }

    /// <summary>The total length of all response bodies.</summary>
    public long TotalResponseBodyBytes { get; private set; }

    /// <summary>The number of responses that a client has aborted.</summary>
    public int ClientAbortCount { get; private set; }

    public void Dispose() => _listener.Close();

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            HttpListenerContext context = await _listener.GetContextAsync();
            string path = Uri.UnescapeDataString(context.Request.Url!.AbsolutePath[1..]);
            Requests.Add(path);
            if (context.Request.HttpMethod == "POST")
                FirstPostRequest.TrySetResult($"{path} {context.Request.ContentType} {await new StreamReader(context.Request.InputStream).ReadToEndAsync()}");
            try
            {
                Respond(context, path);
            }
            catch (Exception e) when (e is HttpListenerException or IOException or ObjectDisposedException)
            {
                ClientAbortCount++;
            }
        }
    }

    private void Respond(HttpListenerContext context, string path)
    {
        HttpListenerResponse response = context.Response;
        response.KeepAlive = false;
        response.StatusCode = Files.TryGetValue(path, out byte[]? data) ? 200 : 404;
        if (data != null && SupportsRangeRequests && context.Request.Headers["Range"]?["bytes=".Length..].Split('-') is [var first, var last])
        {
            int from = int.Parse(first), to = last == "" ? data.Length - 1 : int.Parse(last);
            response.StatusCode = 206;
            response.Headers["Content-Range"] = $"bytes {from}-{to}/{data.Length}";
            data = data[from..(to + 1)];
        }
        data ??= [];
        response.ContentLength64 = data.Length;
        if (context.Request.HttpMethod == "HEAD")
        {
            response.ContentLength64 = ReportedLength ?? data.Length;
            response.Close();
            return;
        }
        TotalResponseBodyBytes += data.Length;
        response.OutputStream.Write(path == StalledFile || path == InterruptedFile ? data[..(data.Length / 2)] : data);
        if (path == InterruptedFile)
            response.Abort();
        else if (path != StalledFile)
            response.Close();
    }
}
