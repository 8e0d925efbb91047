using Tovan.Engine;
using Tovan.Engine.Motion;
using Tovan.Engine.Sound;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>A flame beside a number: the hotter, the more it is.</summary>
public sealed class FlameItem : Component
{
    private const int Hottest = 5;

    // By level.
    private static readonly string[] flamsEvent =
    [
        "event:/Ui/System_EvaluationSystem_Fire_Lv1", "event:/Ui/System_EvaluationSystem_Fire_Lv2", "event:/Ui/System_EvaluationSystem_Fire_Lv3",
        "event:/Ui/System_EvaluationSystem_Fire_Lv4", "event:/Ui/System_EvaluationSystem_Fire_Lv5",
    ];

    private static readonly string[] flamsEventTotal =
    [
        "event:/Ui/System_EvaluationSystem_LastFire_Lv1", "event:/Ui/System_EvaluationSystem_LastFire_Lv2", "event:/Ui/System_EvaluationSystem_LastFire_Lv3",
        "event:/Ui/System_EvaluationSystem_LastFire_Lv4", "event:/Ui/System_EvaluationSystem_LastFire_Lv5",
    ];

    private Animator _animator = null!;
    private int curLv;

    /// <summary>The flame of the final score roars.</summary>
    public bool isTotal { get; set; }

    public void Hide()
    {
        curLv = 0;
        SceneObject.SetActive(false);
    }

    public void SetFlameLevel(int level)
    {
        level = Math.Clamp(level, 0, Hottest);
        if (level > curLv)
        {
            curLv = level;
            SceneObject.SetActive(true);
            _animator.SetTrigger("change");
        }
    }

    [CalledByClip("change")]
    public void OnNeedChangeFlameLv()
    {
        if (curLv > 0)
        {
            _animator.Play("lv" + curLv);
            Sounds.Play((isTotal ? flamsEventTotal : flamsEvent)[curLv - 1]);
        }
    }

    protected override void OnCreated() => _animator = GetComponent<Animator>()!;
}
