using System.Net;

namespace Tovan.Network;

/// <summary>Finds the address behind what a server's setting says.</summary>
public static class NetworkHelper
{
    /// <summary>Asks the name service for ".com" names only; everything else must be an address of version 4 or 6.</summary>
    public static IPAddress ConvertIpAddress(string host) =>
        host.Contains(".com", StringComparison.Ordinal) ? Dns.GetHostAddresses(host)[0] : IPAddress.Parse(host);
}
