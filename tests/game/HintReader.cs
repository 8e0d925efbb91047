using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.LocalServer;
using Tovan.Vantorra.Tutorial;
using Vantorra.Logic.Tutorial.Weak;

namespace Tovan.Vantorra.Tests;

/// <summary>Notes every hint that he is given, and whether the servers know it to be so: those who have not won yet are told what to do in their matches.</summary>
internal sealed class HintReader(WholeGame game) : Person
{
    /// <summary>Seconds that the servers' news may take to reach the display, and a hint to fade.</summary>
    private const double News = 0.5;

    /// <summary>Metres: 400 when he is told, and 100 that he may drive away while he reads.</summary>
    private const float FarthestShop = 510;

    /// <summary>Of the window: where the road is, between the words at the top and the car.</summary>
    private static readonly Rect s_road = new(0.36f, 0.3f, 0.28f, 0.34f);

    private readonly List<(string Name, double From, double To, Rect Box)> _hints = [];
    private readonly List<string> _lies = [];
    private string? _shown;
    private double _trueAt;

    public override void Play(double seconds)
    {
        base.Play(seconds);
        RectTransform? box = PanelMgr.Inst.GetPanel<WeakGuidePanel>()?.OwnerRectTransform.FindDeep("TipTextBg") as RectTransform;
        string? name = box is { SceneObject.ActiveInHierarchy: true } ? WeakGuideManager.SingletonNullable?.CurrentGuide?.GetType().Name : null;
        if (name is null)
        {
            _shown = null;
            return;
        }

        if (name != _shown)
        {
            _shown = name;
            _trueAt = seconds;
            Tell(name, seconds, isNew: true);
            _hints.Add((name, seconds, seconds, default));
        }

        _trueAt = IsSo(name) ? seconds : _trueAt;
        if (seconds - _trueAt > News)
        {
            _lies.Add($"{seconds:0.0} {name}");
            _trueAt = double.MaxValue;
        }

        RectTransform screen = PanelMgr.Inst.UILayerRoot;
        Rect place = screen.BoundsOf(box!);
        Rect whole = screen.Rect;
        _hints[^1] = (name, _hints[^1].From, seconds, new Rect((place.X - whole.X) / whole.Width, (place.Y - whole.Y) / whole.Height, place.Width / whole.Width, place.Height / whole.Height));
    }

    /// <summary>They are true, and come one at a time, beside the road.</summary>
    public void AssertAllHelped()
    {
        Assert.NotEmpty(_hints);
        Assert.Empty(_lies);
        Assert.DoesNotContain(_hints, static hint => hint.Box.Overlaps(s_road));
        Assert.All(_hints.Zip(_hints.Skip(1)), static pair => Assert.True(pair.Second.From >= pair.First.To));
    }

    private bool IsSo(string hint)
    {
        if (game.Servers.World.Matches.Values.SingleOrDefault() is not Battle match)
        {
            return true;
        }

        Driver self = match.Get(Kernel.Inst.Account!.Uid);
        bool canBuy = self.Own.Gold >= self.Own.ShopPurchaseCost;
        return hint switch
        {
            nameof(WeakGuide09) => canBuy && match.Field.Shops.Any(shop => Places.Distance(shop, self.Place) < FarthestShop),
            nameof(WeakGuide10_1) => canBuy && match.Field.Shops.Any(shop => Places.Distance(shop, self.Place) < match.Rules.Gold.PurchaseRange),
            nameof(WeakGuide11) => !canBuy,
            nameof(WeakGuide13) => match.Drivers.Any(rival => rival != self && rival.IsAlive && Places.Distance(rival.Place, self.Place) < match.Rules.Duel.Range + 10),
            _ => true,
        };
    }

    public override string ToString() =>
        string.Join('\n', _hints.Select(static hint => $"{hint.From,6:0.0} to {hint.To,6:0.0} {hint.Name}: {hint.Box.X:0.00} to {hint.Box.XMax:0.00} across, {hint.Box.Y:0.00} to {hint.Box.YMax:0.00} up"));
}
