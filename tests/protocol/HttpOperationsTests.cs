using Google.Protobuf.Reflection;
using Pb;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Protocol.Tests;

public class HttpOperationsTests
{
    [Fact]
    public void Each_area_offers_all_its_operations() => Assert.Equal(
        [("User", 24), ("Home", 21), ("Friend", 9), ("Activity", 7), ("Debug", 9)],
        HttpOperations.All.GroupBy(operation => operation.Area).Select(area => (area.Key, area.Count())));

    [Fact]
    public void Shared_records_and_pushes_are_all_declared() => Assert.Equal(
        (25, 1, 12),
        (Count(VantorraV2GlobalReflection.Descriptor), Count(VantorraV2PeripheralCommoonReflection.Descriptor), Count(VantorraV2PeripheralPushReflection.Descriptor)));

    [Fact]
    public void Operation_requests_and_replies_belong_together_under_one_path()
    {
        Assert.Equal("/api/Home/BuyCarInGarage", HttpOperations.BuyCarInGarage.Path);
        foreach (var operation in HttpOperations.All)
        {
            Assert.Same(operation, typeof(HttpOperations).GetField(operation.Name)?.GetValue(null));
            Assert.Equal((operation.Name + "Cs", operation.Name + "Sc"), (operation.Request.Name, operation.Reply.Name));
            Assert.Same(operation.Request.File, operation.Reply.File);
        }
    }

    private static int Count(FileDescriptor schema) => schema.MessageTypes.Count;
}
