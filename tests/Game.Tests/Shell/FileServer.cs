using System.Net;

namespace Frameward.Game.Tests.Shell;

/// <summary>A web server on the loopback: it serves files from memory and keeps what is posted.</summary>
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

    public TaskCompletionSource<string> Posted { get; } = new();

    public void Dispose() => _listener.Close();

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            HttpListenerContext context = await _listener.GetContextAsync();
            string path = context.Request.Url!.AbsolutePath[1..];
            Requests.Add(path);
            bool found = Files.TryGetValue(path, out byte[]? data);
            if (context.Request.HttpMethod == "POST")
                Posted.TrySetResult($"{path} {context.Request.ContentType} {await new StreamReader(context.Request.InputStream).ReadToEndAsync()}");
            context.Response.StatusCode = found ? 200 : 404;
            context.Response.Close(data ?? [], willBlock: true);
        }
    }
}
