using cfg;
using Tovan.Core.Extends;
using Tovan.Engine.Motion;
using Vantorra.Logic.GoodGood;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Praises one stunt after the other; while others wait, each is short.</summary>
public sealed partial class Assessment
{
    private const float FadeSeconds = 0.1f;
    private const float waitTime = 2;
    private const float FastPlayTime = 0.3f;

    private readonly Queue<(int Level, string Word)> TaskQueue = [];
    private GoodGoodSystem? _heard;
    private bool _isEnabled;
    private bool _isShowing;
    private float _held;

    public void EnableAssessment() => _isEnabled = true;

    protected override void Initialize()
    {
        Content.Alpha = 0;
        Voices.Add(OwnerRectTransform, VoiceKind.Praise, () => _isShowing);
    }

    protected override void OnUpdate(float dt)
    {
        if (_isEnabled && !_heard && GoodGoodSystem.SingletonNullable is { } system)
        {
            _heard = system;
            system.OnNewMul += OnNewMul;
        }

        _held += dt;
        bool waits = !Voices.HasRoom(OwnerRectTransform);
        if (_isShowing && (waits || _held >= (TaskQueue.Count > 0 ? FastPlayTime : waitTime)))
        {
            Fade(0, 2);
            _isShowing = false;
            _held = 0;
        }
        else if (!_isShowing && !waits && _held >= FadeSeconds && TaskQueue.TryDequeue(out (int Level, string Word) next))
        {
            ShowAssessment(next.Level, next.Word);
        }
    }

    protected override void OnDestroy()
    {
        if (_heard)
        {
            _heard.OnNewMul -= OnNewMul;
        }
    }

    private void OnNewMul(GoodGoodMulKey key)
    {
        if (_heard!.GetConfig(key) is { } row)
        {
            TaskQueue.Enqueue((row.Level, row.LocalizationTerm.Length == 0 ? key.ToString() : Texts.Of(row.LocalizationTerm)));
        }
    }

    private void ShowAssessment(int level, string assessmentText)
    {
        _isShowing = true;
        _held = 0;
        TextAssessment.Value = assessmentText;
        for (int i = 0; i < LevelBgs.ChildCount; i++)
        {
            LevelBgs.GetChild(i).SetActive(i + 1 == level);
        }

        Content.Transform.LocalScale = new System.Numerics.Vector3(2);
        Fade(1, 1);
    }

    private void Fade(float alpha, float scale)
    {
        Content.TweenAlpha(alpha, FadeSeconds);
        Content.Transform.TweenScale(scale, FadeSeconds);
    }
}
