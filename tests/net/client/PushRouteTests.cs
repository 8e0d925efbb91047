using Tovan.Tests;
using Tovan.Vantorra.Network;

namespace Tovan.Network.Tests;

public sealed class PushRouteTests
{
    /// <summary>Two routes that were swapped would send each push under the other's name, with the other's record.</summary>
    [Fact]
    public void Every_push_goes_out_under_an_event_that_is_declared_with_its_record()
    {
        using LogLines log = new();
        ConnectServiceControl services = new();
        PlainConnection connection = new();
        foreach (ConnectServiceType type in Enum.GetValues<ConnectServiceType>())
        {
            services.AddService(type, connection);
        }

        Assert.Empty(log.Errors);
    }
}
