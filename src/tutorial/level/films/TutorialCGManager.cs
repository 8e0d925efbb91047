using QaviFramework;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;

namespace Vantorra.Logic.Tutorial;

/// <summary>The films between the lessons. They are made on the spot, with the game's own cars, land and cameras.</summary>
public sealed class TutorialCGManager : Component
{
    public ETutorialCGType _CGType = ETutorialCGType.Timeline;

    private readonly TutorialCGPlayer_Timeline _timelines = new();

    private ITutorialCGPlayer? _curCGPlayer => _CGType == ETutorialCGType.Timeline ? _timelines : null;

    /// <summary>The dark bars above and below the picture.</summary>
    public void Showview() => SceneObject.SetActive(_curCGPlayer is not null);

    public void HideView() => SceneObject.SetActive(false);

    /// <summary>Nothing of the display is in the way.</summary>
    public void SetAsUIFront() => SetPanelsShown(false);

    public void SetAsUIBack() => SetPanelsShown(true);

    public GameTask PreloadCGByName(IReadOnlyList<string> cgNames) => _curCGPlayer?.PreloadCG(PathsOf(cgNames)) ?? GameTask.Completed;

    public void UnloadCGByName(IReadOnlyList<string> cgNames) => _curCGPlayer?.UnloadCG(PathsOf(cgNames));

    public GameTask PlayCGByName(string cgName, bool autoHide, float maxTime) =>
        _curCGPlayer is { } player ? player.PlayCG(player.GetCGPath(cgName), autoHide, maxTime) : GameTask.Completed;

    public void ClearCG() => _curCGPlayer?.ClearCG();

    protected override void OnDestroyed()
    {
        SetPanelsShown(true);
        ClearCG();
    }

    private string[] PathsOf(IReadOnlyList<string> names) => [.. names.Select(name => _curCGPlayer!.GetCGPath(name))];

    private void SetPanelsShown(bool isShown)
    {
        if (_curCGPlayer is not null && PanelMgr.Inst.GetLayerRect(EPanelLayer.Panel) is { } panels && panels)
        {
            panels.SceneObject.SetActive(isShown);
        }
    }
}
