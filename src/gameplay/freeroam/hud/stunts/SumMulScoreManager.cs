using System.Globalization;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Engine.Motion;
using Tovan.Engine.Sound;
using Vantorra.Logic.GoodGood;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What the points of a run are multiplied by. It grows by one card after the other.</summary>
public sealed class SumMulScoreManager : Component
{
    private const string Counted = "event:/Ui/System_EvaluationSystem_MultiplePoints";
    private const int MostStates = 3;

    private readonly Queue<float> _scoreQueue = [];
    private Text _scoreText = null!;
    private Animator _animator = null!;

    public float UIScore { get; private set; } = 1;

    public void ResetScore(float value)
    {
        UIScore = value;
        _scoreQueue.Clear();
        _scoreText.Value = value.ToString(CultureInfo.InvariantCulture);
        _animator.Play("queCount0");
    }

    public void AddScore(float value)
    {
        if (value != 0)
        {
            _scoreQueue.Enqueue(value);
            CountNext();
        }
    }

    [CalledByClip("queCount1", "queCount2", "queCount3")]
    public void OnScoreChange()
    {
        if (_scoreQueue.TryDequeue(out float value))
        {
            UIScore = Math.Clamp(UIScore + value, 0, GoodGoodSystem.SingletonNullable?.maxMulScore ?? 100);
            _scoreText.Value = UIScore.ToString("f1", CultureInfo.InvariantCulture);
            Sounds.Play(Counted);
            if (_scoreQueue.Count > 0)
            {
                CountNext();
            }
        }
    }

    protected override void OnCreated()
    {
        _scoreText = SceneObject.GetComponentInChildren<Text>()!;
        _animator = GetComponent<Animator>()!;
    }

    private void CountNext() => _animator.Play("queCount" + Math.Min(_scoreQueue.Count, MostStates));
}
