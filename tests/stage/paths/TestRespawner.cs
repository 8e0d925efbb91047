using Tovan.Engine;

namespace Tovan.Stage.Paths;

/// <summary>Keeps as many agents on the way as are asked for.</summary>
public sealed class TestRespawner : Component
{
    private const int MostAFrame = 5;

    public int PlayersCount = 20;

    private readonly List<SceneObject> _players = [];

    [Transient]
    public SceneObject? PlayerTemplate { get; set; }

    protected override void OnFrame()
    {
        for (int i = 0; i < MostAFrame && _players.Count < PlayersCount && PlayerTemplate is { } template; i++)
        {
            SceneObject player = SceneObject.Instantiate(template, Transform);
            player.SetActive(true);
            _players.Add(player);
        }

        while (_players.Count > Math.Max(PlayersCount, 0))
        {
            Destroy(_players[^1]);
            _players.RemoveAt(_players.Count - 1);
        }
    }
}
