using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A mark that a player has set on the map, as it stands in the world.</summary>
public sealed class MarkerPointItem : InteractItem
{
    private readonly LightBeam _beam = new();

    public override EInteractItem ItemType => EInteractItem.MarkerPoint;

    public Transform? Beam { get; set; }

    /// <summary>Degrees of half the beam's width.</summary>
    public float HorizontalViewAngle { get; set; } = 0.5f;

    /// <summary>Metres by which the beam ends below its label.</summary>
    public float VerticalViewOffset { get; set; } = -100;

    // Nothing happens at a mark.

    public override void ShowInteraction(CarController? car)
    {
    }

    public override void HideInteraction(CarController? car)
    {
    }

    protected override void OnFrame()
    {
        if (!Beam)
        {
            return;
        }

        bool isSeen = PlayManager.Ins is not null && !DataUtils.IsGameOver() && CarManager.Instance is not null;
        Beam.SceneObject.SetActive(isSeen);
        if (isSeen)
        {
            _beam.Scale(Beam, Transform.Position, LabelOf(_waypoint), HorizontalViewAngle, VerticalViewOffset);
        }
    }
}
