using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How many drive together in a mode.</summary>
public sealed class MethodTeamNum : UIItem
{
    private MethodTeamNumParts _parts = null!;

    public MethodTeamNum(Transform transform) => SetRefrence(transform);

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _parts = new MethodTeamNumParts(transform);
    }

    /// <summary>"1v1" alone sounds like two drivers.</summary>
    public void TellField(GameMode mode)
    {
        if (ModeTexts.Of((int)mode).Field is { Length: > 0 } field)
        {
            _parts.TxtMethodNum.Value = Texts.Of(field);
        }
    }

    /// <summary>Only ranked modes and the lesson have a size.</summary>
    public void UpdateData(GameMode gamemode)
    {
        bool isLesson = gamemode == GameMode.Tutorial;
        cacheRect.SetActive(isLesson || gamemode.IsRanking());
        _parts.Tutroial.SetActive(isLesson);
        _parts.Icon.SetActive(!isLesson);
        _parts.TxtMethodNum.Value = isLesson ? Texts.Of("MethodTeamNum.cs_1") : UIUtils.GetModeNumName((int)gamemode);
        int size = UIUtils.GetGameModeTeamSize((int)gamemode);
        for (int i = 0; i < _parts.Icon.ChildCount; i++)
        {
            _parts.Icon.GetChild(i).SceneObject.SetActive(i < size);
        }
    }
}
