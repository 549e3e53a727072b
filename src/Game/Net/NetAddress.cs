using System.Globalization;
using System.Net;
using System.Net.Sockets;

namespace Frameward.Game.Net;

/// <summary>The address of a server.</summary>
public struct NetAddress
{
    public string? ip;
    public int port;

    /// <summary>The URL of the server, for scripts only. Connections use <see cref="ip"/> and <see cref="port"/>.</summary>
    public string? url;

    public readonly bool Valid() => !string.IsNullOrEmpty(ip) && port != 0;

    public override readonly string ToString() => $"{ip}:{port}";

    /// <summary>Parses "host:port". Returns null if the text does not contain exactly one colon. An invalid port becomes 0.</summary>
    public static NetAddress? Parse(string? text)
    {
        if (text?.Split(':') is not [var host, var port])
            return null;
        return new NetAddress { ip = host, port = ushort.TryParse(port, NumberStyles.Integer, CultureInfo.InvariantCulture, out ushort number) ? number : 0 };
    }

    /// <summary>Returns the IP address of a host, or null if the host cannot be resolved.</summary>
    internal static async Task<IPAddress?> ResolveAsync(string host)
    {
        if (IPAddress.TryParse(host, out var address))
            return address;
        try
        {
            var addresses = await Dns.GetHostAddressesAsync(host).ConfigureAwait(false);
            return Array.Find(addresses, one => one.AddressFamily == AddressFamily.InterNetwork) ?? addresses.FirstOrDefault();
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            return null;
        }
    }
}
