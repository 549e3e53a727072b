using System.Net.Http.Headers;

namespace Frameward.Engine;

/// <summary>Creates HTTP requests. URLs can also refer to local files. See <see cref="VirtualFileSystem"/>.</summary>
[ScriptAccessible]
public static class Http
{
    /// <summary>Appends a relative path to a base URL and escapes special characters in the path.</summary>
    public static string BuildUrl(string? root, string path) => $"{root?.TrimEnd('/')}/{string.Join('/', path.Split('/').Select(Uri.EscapeDataString))}";

    public static HttpRequest Get(string address) => new(HttpMethod.Get, address, null);

    public static HttpRequest Head(string address) => new(HttpMethod.Head, address, null);

    /// <param name="address">The URL to send the request to.</param>
    /// <param name="body">The request body.</param>
    /// <param name="type">The media type of the body, such as "application/json".</param>
    public static HttpRequest Post(string address, byte[] body, string type)
    {
        var content = new ByteArrayContent(body);
        content.Headers.ContentType = MediaTypeHeaderValue.Parse(type);
        return new HttpRequest(HttpMethod.Post, address, content);
    }

    /// <summary>
    /// Downloads a file and blocks until it is complete. The folder is created if necessary. If the download fails, an existing file remains unchanged.
    /// </summary>
    public static bool Download(string address, string file, out string error)
    {
        string tempPath = file + ".new";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            using HttpRequest request = Get(address).SetOutputFile(tempPath);
            error = Task.Run(request.SendAndGetErrorAsync).GetAwaiter().GetResult();
            if (error == "")
                AtomicFile.FlushAndMove(tempPath, file);
            else
                File.Delete(tempPath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            error = e.Message;
        }
        return error == "";
    }
}
