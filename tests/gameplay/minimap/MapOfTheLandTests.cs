using QaviFramework;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Minimap;
using Tovan.Vantorra.GamePlay.Minimap;
using Tovan.Vantorra.LogicDefines.Enums;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Tests.Maps;

/// <summary>Free roam's land goes on beyond its games, and so does the big map.</summary>
public sealed class MapOfTheLandTests : FreshWorld
{
    [Fact]
    public void Whoever_drives_out_of_the_town_stays_on_the_map()
    {
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        Kernel.Inst.RegisterModule(assets).RegisterModule(new QaviManager(QaviCodeGenerated.UIBindProvider.Get().ToList())).RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.Enabled));
        using DeskMatch match = new(new GamePlay.FreeRoam.GameController());
        match.Common.GameMode = (int)GameMode.FreeRoam;
        match.Common.Players.Add(DeskMatch.Driver(DeskMatch.Self, 1));
        match.Send();
        match.Controller.PlayManager.LoadViewDependency().Forget();
        MatchMaps.Follow(new SceneObject("Car").Transform, DeskMatch.Self);
        match.Place(DeskMatch.Self, 1600, 300);
        GameTask<MinimapPanel?> opened = PanelMgr.Inst.OpenPanelAsync<MinimapPanel>();
        Assert.True(FrameLoop.RunUntil(() => opened.IsDone));
        MinimapPanel panel = opened.Result!;
        MinimapView map = panel.u_ComMinimapRenderer_FullMapRuntime;

        // Where he is, and how much of the world the map has then. Along the edge it does not change to and fro.
        foreach ((float x, float side) in (ReadOnlySpan<(float, float)>)[(1600, 3712), (1740, 3712), (1800, 10_000), (1740, 10_000), (1600, 3712), (-3000, 10_000), (0, 3712)])
        {
            match.Place(DeskMatch.Self, x, 300);
            FrameLoop.RunUntil(static () => false, 3);
            Assert.Equal(side / 2, map.Camera!.FieldOfView);
            RectTransform window = (RectTransform)panel.Scroll.Transform;
            System.Numerics.Vector2 place = map.WorldToView(new Vector3(x, 0, 300));
            Vector3 onScreen = map.Rect.TransformPoint(new Vector3(place + map.Rect.Rect.Min, 0));
            Assert.True(window.ContainsScreenPoint(new System.Numerics.Vector2(onScreen.X, onScreen.Y) * Engine.Interface.Canvas.Scale), $"not to be seen at {x}");
        }
    }
}
