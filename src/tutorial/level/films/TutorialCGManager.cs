/*
 * Chooses one film player by _CGType when it is created and hands preloading, playing and
 * unloading to it, after turning film names into that player's paths. Showview and HideView switch
 * what surrounds a film, while SetAsUIFront and SetAsUIBack move the rest of the interface out of
 * its way and back. Without a chosen player the film calls do nothing, and those that can be
 * awaited are complete at once.
 */
using QaviFramework;
using Tovan.Core;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Vantorra.Logic.Tutorial;

/// <summary>The films between the lessons. Its template says of which kind they are.</summary>
public sealed class TutorialCGManager : Component
{
    public ETutorialCGType _CGType;
    public TutorialCGPlayer_Video? cgPlayer_video;
    public TutorialCGPlayer_Timeline? cgPlayer_timeline;
    public TutorialCGPlayer_EasyMovie? cGPlayer_EasyMovie;

    /// <summary>Behind a video.</summary>
    public SceneObject? _blackBG;

    public RawImage? _rawImage;

    /// <summary>Around a film of the scene.</summary>
    public SceneObject? Frame;

    private ITutorialCGPlayer? _curCGPlayer;

    /// <summary>
    /// Splits the kinds in two: a timeline hides the panel layer and uses Frame, while the others
    /// move this object among its siblings and use _blackBG and _rawImage.
    /// </summary>
    private bool IsOfTheScene => _CGType == ETutorialCGType.Timeline;

    public void Showview() => Show(isShown: true);

    public void HideView() => Show(isShown: false);

    /// <summary>Nothing of the display is in the way.</summary>
    public void SetAsUIFront()
    {
        if (IsOfTheScene)
        {
            SetPanelsShown(false);
        }
        else if (_CGType != ETutorialCGType.None)
        {
            Transform.SetAsLastSibling();
        }
    }

    public void SetAsUIBack()
    {
        if (IsOfTheScene)
        {
            SetPanelsShown(true);
        }
        else if (_CGType != ETutorialCGType.None)
        {
            Transform.SetAsFirstSibling();
        }
    }

    public GameTask PreloadCGByName(IReadOnlyList<string> cgNames) => _curCGPlayer?.PreloadCG(PathsOf(cgNames)) ?? GameTask.Completed;

    public void UnloadCGByName(IReadOnlyList<string> cgNames) => _curCGPlayer?.UnloadCG(PathsOf(cgNames));

    public GameTask PlayCGByName(string cgName, bool autoHide, float maxTime) =>
        _curCGPlayer is { } player ? player.PlayCG(player.GetCGPath(cgName), autoHide, maxTime) : GameTask.Completed;

    public void ClearCG() => _curCGPlayer?.ClearCG();

    protected override void OnCreated()
    {
        _blackBG ??= Transform.Find("BG")?.SceneObject;
        _rawImage ??= Transform.Find("RawImage")?.GetComponent<RawImage>();
        // Only the slot that matches the type counts. If it is empty an error is logged, and later
        // calls pass over the films without a further word.
        _curCGPlayer = _CGType switch
        {
            ETutorialCGType.Video => cgPlayer_video,
            ETutorialCGType.Timeline => cgPlayer_timeline,
            ETutorialCGType.EasyMovie => cGPlayer_EasyMovie,
            _ => null,
        };
        if (_curCGPlayer is null && _CGType != ETutorialCGType.None)
        {
            Core.Log.Error($"{_CGType} CGPlayer is null");
        }

        // Init has to come before SetRawImage, because the video player hands the picture to a
        // controller that it only fetches in Init.
        _curCGPlayer?.Init();
        _curCGPlayer?.SetRawImage(_rawImage);
    }

    protected override void OnDestroyed()
    {
        // The panel layer does not belong to this object. If this is destroyed between
        // SetAsUIFront and SetAsUIBack, the layer would otherwise stay hidden.
        if (IsOfTheScene)
        {
            SetPanelsShown(true);
        }

        ClearCG();
    }

    /// <summary>What says how to leave stays: it lies on other layers.</summary>
    private static void SetPanelsShown(bool isShown)
    {
        if (PanelMgr.Inst.GetLayerRect(EPanelLayer.Panel) is { } panels && panels)
        {
            panels.SceneObject.SetActive(isShown);
        }
    }

    /// <summary>
    /// Needs a chosen player. The callers reach it behind "?.", which skips the arguments too when
    /// there is none.
    /// </summary>
    private string[] PathsOf(IReadOnlyList<string> names) => [.. names.Select(name => _curCGPlayer!.GetCGPath(name))];

    private void Show(bool isShown)
    {
        if (_CGType == ETutorialCGType.None)
        {
            return;
        }

        // Showing turns on either the frame or the black ground with the picture, never both;
        // hiding turns off all three.
        Frame?.SetActive(isShown && IsOfTheScene);
        _blackBG?.SetActive(isShown && !IsOfTheScene);
        _rawImage?.SceneObject.SetActive(isShown && !IsOfTheScene);
    }
}
