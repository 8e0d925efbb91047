/*
 * Compares the HttpOperations table with the message schemas it is built on. One test looks for
 * request messages without an operation, another guards the schemas against losing messages, and
 * the last ties each operation's name to its field, messages and path. All of it works on
 * descriptors, without sending anything.
 */
using Google.Protobuf.Reflection;
using Pb;
using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Protocol.Tests;

public class HttpOperationsTests
{
    [Fact]
    public void Each_area_offers_all_its_operations()
    {
        Assert.Equal(["User", "Home", "Friend", "Activity", "Debug"], HttpOperations.All.Select(operation => operation.Area).Distinct());
        // Collects the schema files the operations use and lists their "...Cs" messages that no
        // operation has as its request; a failure names them. A file without any listed operation
        // would go unseen here, which is why the areas are compared first.
        Assert.Empty(HttpOperations.All.Select(operation => operation.Request.File).Distinct()
            .SelectMany(file => file.MessageTypes.Where(message => message.Name.EndsWith("Cs", StringComparison.Ordinal)))
            .Except(HttpOperations.All.Select(operation => operation.Request)).Select(request => request.Name));
    }

    /// <summary>
    /// These are lower bounds, so the schemas may grow without touching the test.
    /// </summary>
    [Fact]
    public void No_shared_record_or_push_went_missing() => Assert.True(
        (Count(VantorraV2GlobalReflection.Descriptor), Count(VantorraV2PeripheralCommoonReflection.Descriptor), Count(VantorraV2PeripheralPushReflection.Descriptor)) is (>= 25, >= 1, >= 12));

    [Fact]
    public void Operation_requests_and_replies_belong_together_under_one_path()
    {
        Assert.Equal("/api/Home/BuyCarInGarage", HttpOperations.BuyCarInGarage.Path);
        foreach (var operation in HttpOperations.All)
        {
            // The operation's name must be that of the public static field holding it. A mismatch
            // makes GetField return null and the check fail.
            Assert.Same(operation, typeof(HttpOperations).GetField(operation.Name)?.GetValue(null));
            Assert.Equal((operation.Name + "Cs", operation.Name + "Sc"), (operation.Request.Name, operation.Reply.Name));
            Assert.Same(operation.Request.File, operation.Reply.File);
        }
    }

    /// <summary>
    /// Counts top-level messages only; nested ones, map entries included, are not in MessageTypes.
    /// </summary>
    private static int Count(FileDescriptor schema) => schema.MessageTypes.Count;
}
