using System.Net.Http.Headers;

namespace Frameward.Engine;

/// <summary>Requests to servers. The addresses of <see cref="FileLocations"/> work as well.</summary>
[Scripted]
public static class Http
{
    /// <summary>The address of a file below a root, whatever characters its path holds.</summary>
    public static string Address(string? root, string path) => $"{root?.TrimEnd('/')}/{string.Join('/', path.Split('/').Select(Uri.EscapeDataString))}";

    public static HttpRequest Get(string address) => new(HttpMethod.Get, address, null);

    public static HttpRequest Head(string address) => new(HttpMethod.Head, address, null);

    /// <param name="address">Where it goes.</param>
    /// <param name="body">What is sent.</param>
    /// <param name="type">The media type of the body, such as "application/json".</param>
    public static HttpRequest Post(string address, byte[] body, string type)
    {
        var content = new ByteArrayContent(body);
        content.Headers.ContentType = MediaTypeHeaderValue.Parse(type);
        return new HttpRequest(HttpMethod.Post, address, content);
    }

    /// <summary>Downloads a file while the caller waits. The file appears only when all of it is there; its folder is made.</summary>
    public static bool Download(string address, string file, out string error)
    {
        string written = file + ".new";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            using HttpRequest call = Get(address).AppendTo(written);
            error = Task.Run(call.SendAsync).GetAwaiter().GetResult();
            if (error == "")
                AtomicFile.MoveIntoPlace(written, file);
            else
                File.Delete(written);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            error = e.Message;
        }
        return error == "";
    }
}
