/*
 * Follows a purchase through the log: with no host set no line may mention roas, and with a local
 * host the failed call must show its target but not the secret.
 */
using Tovan.Engine;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Shelf.Tests;

public sealed class SpendingTests : FreshWorld
{
    public override void Dispose()
    {
        base.Dispose();
        // ConfigManager.Inst is shared by the tests, so App is emptied once the base has cleaned
        // up.
        ConfigManager.Inst.App = null;
    }

    [Fact]
    public void A_purchase_is_told_only_to_a_host_that_is_set_and_never_in_the_clear()
    {
        ConfigManager.Inst.Init();
        using LogLines log = new();
        Buy();
        Assert.DoesNotContain(log.All, static line => line.Contains("roas", StringComparison.Ordinal));

        // Nobody listens there: the failure tells where the call went.
        ConfigManager.Inst.SetProperty(RoasUtils.HostKey, "127.0.0.1");
        Buy();
        // The failure comes after Buy has returned, so frames run until a second error is logged.
        FrameLoop.RunUntil(() => log.Errors.Count > 1);
        string all = string.Join('\n', log.All);
        Assert.Contains("https://127.0.0.1:60001/notify/app_event", all);
        Assert.DoesNotContain(ConfigManager.Inst.GetString(RoasUtils.SecretKey)!, all);

        static void Buy() => RoasUtils.TrackPurchase("7", 1.5f, "EUR", 1, "gold", 2);
    }
}
