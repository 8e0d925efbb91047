using System.Numerics;
using QaviFramework;
using Tovan.AssetModule;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Tovan.Vantorra.GamePlay.UI;

namespace Tovan.Vantorra.GamePlay.Tests.Runtime;

public sealed class TransitionTests : FreshWorld
{
    [Fact]
    public void What_lies_below_changes_while_the_picture_is_covered_in_the_size_and_colour_that_are_set()
    {
        AssetsManager assets = new();
        assets.SetDefaultPackage("Content");
        Kernel.Inst.RegisterModule(assets).RegisterModule(new QaviManager(QaviCodeGenerated.UIBindProvider.Get().ToList())).RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(static () => PanelMgr.Inst.Enabled));
        
        // Without callbacks it only opens, and waits to be told what to play.
        GameTask<BasePanel?> opened = PanelMgr.Inst.OpenPanelAsync(nameof(GameTransitionPanel), (object?)null);
        Assert.True(FrameLoop.RunUntil(() => opened.IsDone));
        GameTransitionPanel panel = (GameTransitionPanel)opened.Result!;

        List<(string What, double Seconds)> course = [];
        double start = Clock.RealTime;
        panel.onTransitionBegin = () => Note("begin");
        panel.onTransitionCutPointReached = () => Note("cut");
        panel.onTransitionEnd = () => Note("end");
        TransitionSettings settings = RedderThanUsual();
        panel.Transition(settings, 0.5f);
        Assert.True(FrameLoop.RunUntil(() => course.Count == 1));
        FrameLoop.RunFrame(0.02);
        RectTransform holder = (RectTransform)panel.OwnerRectTransform.FindDeep("TransitionIN-Panel")!;
        Assert.All(holder.SceneObject.GetComponentsInChildren<Image>(), image => Assert.Same(settings.addColorMaterial, image.Effect));
        Assert.Equal(540, holder.Rect.Height, 1f);
        Assert.Equal(((RectTransform)holder.Parent!).Rect.Height, holder.Rect.Height * holder.LocalScale.Y, 1f);

        Assert.True(FrameLoop.RunUntil(() => course.Count == 3));
        Assert.Equal(["begin", "cut", "end"], course.Select(static step => step.What));
        Assert.All(course.Zip([0.5, 1, 2]), static step => Assert.Equal(step.Second, step.First.Seconds, 0.1));
        Assert.True(FrameLoop.RunUntil(static () => !PanelMgr.Inst.ActiveSelf(nameof(GameTransitionPanel)), 60));

        void Note(string what) => course.Add((what, Clock.RealTime - start));
    }

    private static TransitionSettings RedderThanUsual()
    {
        TransitionSettings usual = Assets.Load<TransitionSettings>("interface/transitions/CountDown")!;
        return new TransitionSettings
        {
            transitionIn = usual.transitionIn,
            transitionOut = usual.transitionOut,
            multiplyColorMaterial = usual.multiplyColorMaterial,
            addColorMaterial = usual.addColorMaterial,
            colorTintMode = ColorTintMode.Add,
            colorTint = new Colour(0.2f, 0, 0, 1),
            referenceResolution = new Vector2(960, 540),
            transitionSpeed = 2,
            transitionTime = 1,
            destroyTime = 1,
        };
    }
}
