/*
 * Plays on the Animator the clip whose name arrives as a string value. Show ignores a null or
 * empty name, plays only names listed in AllClipName, and logs an error for others.
 */
using QaviFramework;
using Tovan.Engine.Motion;

namespace QaviBind;

/// <summary>Plays the clip that the value names.</summary>
public sealed class UIDataBindAnimationByName : UIDataBindOne<Animator, string?>
{
    public List<string> AllClipName { get; set; } = [];

    public override int Mask() => Bit(EUIBindDataType.String);

    protected override void Show(Animator element, string? value)
    {
        if (string.IsNullOrEmpty(value))
        {
            return;
        }

        if (AllClipName.Contains(value))
        {
            element.Play(value);
        }
        else
        {
            Logger.LogErrorContext(this, Name + " 播放失败 请检查动画名称是否存在 " + value);
        }
    }
}
