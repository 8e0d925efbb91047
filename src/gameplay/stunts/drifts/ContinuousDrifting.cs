namespace Vantorra.Logic.GoodGood;

/// <summary>Drift upon drift, graded by how many follow the first.</summary>
public sealed class ContinuousDrifting : MultiplyScorer
{
    private float _driftSeconds;
    private float _endedAt = float.MinValue;
    private float _pauseUntil;
    private int _links;

    /// <summary>How many drifts follow the first, for each grade.</summary>
    public List<float> Links = [1, 3, 5];

    /// <summary>Between two drifts.</summary>
    public float LongestGap = 1;

    /// <summary>A tyre that only flickers makes no drift.</summary>
    public float ShortestDrift = 0.3f;

    public float PauseSeconds = 5;

    public override void OnUpdate(float dt)
    {
        if (Now < _pauseUntil)
        {
            return;
        }

        bool isDrifting = System.IsDrifting;
        float before = _driftSeconds;
        _driftSeconds = isDrifting ? _driftSeconds + dt : 0;
        if (before < ShortestDrift && _driftSeconds >= ShortestDrift)
        {
            Begin(Now - _driftSeconds);
        }
        else if (before >= ShortestDrift && !isDrifting)
        {
            _endedAt = Now;
        }
    }

    private void Begin(float at)
    {
        if (at - _endedAt >= LongestGap)
        {
            _links = 0;
            return;
        }

        _links++;
        int level = Links.IndexOf(_links) + 1;
        RequestExecute(level);
        if (level == Links.Count)
        {
            _links = 0;
            _pauseUntil = Now + PauseSeconds;
        }
    }
}
