using System.Numerics;
using Tovan.Engine.Drawing;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.GamePlay;

public static class GSRCameraExtensions
{
    /// <summary>Pixels of the whole window, whatever part of it or scale the camera draws in; z is the distance.</summary>
    public static Vector3 WorldToScreenPointGSR(this Camera camera, Vector3 point) => camera.WorldToViewport(point) * new Vector3(Window.Width, Window.Height, 1);
}
