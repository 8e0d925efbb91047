using System.Numerics;
using cfg;
using Tovan.Core.Extends;
using Tovan.Engine;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>The column of stunts: one comes after the other, and the oldest goes out at the top. As it goes, its worth is added to the sum.</summary>
public sealed class MulScoreItemsManager : Component
{
    /// <summary>Seconds in which the column rises by one card.</summary>
    private const float HideTime = 0.6f;

    /// <summary>The part of a card that is gone when it counts.</summary>
    private const float CountsAt = 0.4f;

    private readonly List<MulScoreItem> _mulItemQueue = [];
    private ObjectPool<MulScoreItem> _mulItemPool = null!;
    private SumMulScoreManager _sum = null!;
    private RectTransform mulItemsParent = null!;
    private float _height;
    private int _mulItemIdx;

    public void Init(SumMulScoreManager sum, RectTransform template)
    {
        _sum = sum;
        mulItemsParent = (RectTransform)template.Parent!;
        _height = template.Height;
        template.SetActive(false);
        _mulItemPool = new ObjectPool<MulScoreItem>(
            () => SceneObject.Instantiate(template.SceneObject, mulItemsParent).AddComponent<MulScoreItem>(),
            card =>
            {
                card.Reset(_mulItemIdx);
                RectTransform place = (RectTransform)card.Transform;
                place.AnchorMin = new Vector2(0, 1);
                place.AnchorMax = Vector2.One;
                place.Pivot = new Vector2(0.5f, 1);
                place.AnchoredPosition = new Vector2(0, -_mulItemIdx++ * _height);
                card.SceneObject.SetActive(true);
            },
            static card => card.SceneObject.SetActive(false),
            static card => Destroy(card.SceneObject));
    }

    public void Reset()
    {
        foreach (MulScoreItem card in _mulItemQueue)
        {
            _mulItemPool.Release(card);
        }

        _mulItemQueue.Clear();
        _mulItemIdx = 0;
        mulItemsParent.AnchoredPosition = default;
    }

    public void AddItem(GoodGoodMulKey key)
    {
        MulScoreItem card = _mulItemPool.Get();
        card.SetData(key);
        _mulItemQueue.Add(card);
    }

    public bool ItemQueIsEmpty() => _mulItemQueue.Count == 0;

    public void OnUpdate(float dt)
    {
        if (_mulItemQueue.Count == 0)
        {
            return;
        }

        MulScoreItem oldest = _mulItemQueue[0];
        float risen = mulItemsParent.AnchoredPosition.Y;
        if (oldest.AniEnd && Clock.Time >= oldest.NeedHideTime)
        {
            float step = _height * dt / HideTime;
            risen += _mulItemQueue.Count == 1 ? MathF.Min(step, (_height * (oldest.ItemIndex + 1)) - risen) : step;
            mulItemsParent.AnchoredPosition = new Vector2(0, risen);
        }

        foreach (MulScoreItem card in _mulItemQueue)
        {
            if (card.StartHideFlag)
            {
                continue;
            }

            if (Clock.Time < card.NeedHideTime || risen <= _height * (card.ItemIndex + CountsAt))
            {
                break;
            }

            card.StartHideFlag = true;
            _sum.AddScore(card.MulScore);
        }

        while (_mulItemQueue.Count > 0 && risen >= (_height * (_mulItemQueue[0].ItemIndex + 1)) - 0.01f)
        {
            _mulItemPool.Release(_mulItemQueue[0]);
            _mulItemQueue.RemoveAt(0);
        }

        for (int i = 0; i < _mulItemQueue.Count; i++)
        {
            if (!_mulItemQueue[i].AniPlayed)
            {
                if (i == 0 || _mulItemQueue[i - 1].AniEnd)
                {
                    _mulItemQueue[i].PlayAni();
                }

                break;
            }
        }
    }

    protected override void OnDestroyed() => _mulItemPool.Dispose();
}
