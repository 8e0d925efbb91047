using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Gets the shaders ready before they are needed in the middle of a race: a few each frame.</summary>
public sealed partial class GameResourcesLoadingPanel
{
    private const string Shaders = "Assets/Vantorra/Art/Materials/ShaderVariants/VantorraShaderVariants.shadervariants";
    private const string StepTerm = "GameLoading.Shaders";
    private const int PerFrame = 5;
    private const double SecondsAtTheEnd = 0.1;

    private float targetFillAmount;

    /// <summary>Moves the second bar, 0 to 1.</summary>
    public void Report(float value) => targetFillAmount = value;

    protected override GameTask<bool> OnOpen()
    {
        TestPerformance().Forget();
        return GameTask.FromResult(true);
    }

    protected override void OnUpdate(float seconds)
    {
        float shown = ImgCurrentProgress.FillAmount;
        ImgCurrentProgress.FillAmount = MathF.Abs(targetFillAmount - 1) < 1e-6f
            ? 1
            : shown + ((targetFillAmount - shown) * Math.Clamp(targetFillAmount, 0, 1));
    }

    /// <summary>Without the list there is nothing to get ready, and nobody must wait for it.</summary>
    private async GameTask TestPerformance()
    {
        Show(0);
        ShaderVariantCollection? shaders = await Kernel.Inst.Assets!.LoadAsync<ShaderVariantCollection>(Shaders);
        TextCurAssetName.Value = Kernel.Inst.GetModule<CoreDefines.Interfaces.ITranslateManager>()?.GetTranslation(StepTerm) ?? "";
        int total = shaders?.VariantCount ?? 0;
        for (int done = 0; done < total;)
        {
            shaders!.WarmUpProgressively(PerFrame);
            done = Math.Min(done + PerFrame, total);
            Show((float)done / total);
            await GameTask.NextFrame(DestroyToken);
        }

        await GameTask.Delay(SecondsAtTheEnd, DestroyToken);
        await CloseAsync();
    }

    private void Show(float part)
    {
        ImgTotalProgress.FillAmount = part;
        TextTotalProgressPercent.Value = LoadingTexts.Percent(part);
    }
}
