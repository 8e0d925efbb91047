using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How many drive together in a mode.</summary>
public sealed class MethodTeamNum : UIItem
{
    private TovanText? _label;
    private Transform? _people;
    private Transform? _lesson;

    public MethodTeamNum(Transform transform) => SetRefrence(transform);

    public override void SetRefrence(Transform transform)
    {
        base.SetRefrence(transform);
        _label = transform.GetComponentFromChild<TovanText>("TxtMethodNum");
        _people = transform.Find("Icon");
        _lesson = transform.Find("Tutroial");
    }

    /// <summary>Only ranked modes and the lesson have a size.</summary>
    public void UpdateData(GameMode gamemode)
    {
        bool isLesson = gamemode == GameMode.Tutorial;
        cacheRect.SetActive(isLesson || gamemode.IsRanking());
        _lesson.SetActive(isLesson);
        _people.SetActive(!isLesson);
        if (_label)
        {
            _label.Value = isLesson ? Texts.Of("MethodTeamNum.cs_1") : UIUtils.GetModeNumName((int)gamemode);
        }

        int size = UIUtils.GetGameModeTeamSize((int)gamemode);
        for (int i = 0; i < _people?.ChildCount; i++)
        {
            _people.GetChild(i).SceneObject.SetActive(i < size);
        }
    }
}
