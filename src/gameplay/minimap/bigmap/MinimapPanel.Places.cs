using System.Numerics;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.FreeRoam;

namespace Tovan.Vantorra.GamePlay;

// Free roam's games: a card says what the sign below the pointer means, else the one that the player has chosen.
public partial class MinimapPanel
{
    private PlayPlace? _told;

    private void TellOfPlace()
    {
        float metres = _realWorldSize / (Sheet.Rect.Width * Sheet.LocalScale.X);
        foreach (PlayPlace one in PlayPlace.All)
        {
            one.ScaleName(metres);
        }

        PlayPlace? place = IsFreeRoam ? PlaceAt(Input.PointerPosition) ?? (Aim.SceneObject.ActiveInHierarchy ? PlaceAt(PointOfAim()) : null) ?? PlayPlace.Chosen : null;
        if (place == _told)
        {
            return;
        }

        _told = place;
        PlaceCard.SetActive(place is not null);
        if (place is not null)
        {
            PlacePicture.Sprite = place.Picture;
            PlaceTitle.Value = place.Title;
            PlaceHow.Value = place.How;
            PlaceWin.Value = place.Win;
        }
    }

    private PlayPlace? PlaceAt(Vector2 screenPoint) => View.ItemAt(screenPoint)?.GetComponent<PlayPlace>();

    private Vector2 PointOfAim()
    {
        Vector3 middle = Aim.TransformPoint(new Vector3(Aim.Rect.Centre, 0));
        return new Vector2(middle.X, middle.Y) * Canvas.Scale;
    }
}
