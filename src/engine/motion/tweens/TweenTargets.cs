using System.Numerics;
using Tovan.Engine.Interface;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Motion;

/// <summary>What can be tweened on the layer's own objects. Each tween starts from where its target stands when it begins.</summary>
public static class TweenTargets
{
    extension(Transform node)
    {
        public Tween TweenPosition(Vector3 to, float seconds) => Place(() => node.Position, v => node.Position = v, to, seconds, node);

        public Tween TweenRotation(Quaternion to, float seconds) => Turn(() => node.Rotation, v => node.Rotation = v, to, seconds, node);

        public Tween TweenScale(Vector3 to, float seconds) => Place(() => node.LocalScale, v => node.LocalScale = v, to, seconds, node);

        public Tween TweenScale(float to, float seconds) => node.TweenScale(new Vector3(to), seconds);

        /// <summary>Through the points in straight pieces at an even pace, from where the node stands.</summary>
        /// <param name="onPoint">Told how many of the points have been reached.</param>
        public Tween TweenPath(ReadOnlySpan<Vector3> points, float seconds, Action<int>? onPoint = null) =>
            new PathTween(() => node.Position, v => node.Position = v, points, seconds, onPoint, node);

        public Tween TweenLocalPath(ReadOnlySpan<Vector3> points, float seconds, Action<int>? onPoint = null) =>
            new PathTween(() => node.LocalPosition, v => node.LocalPosition = v, points, seconds, onPoint, node);

        /// <summary>Trembles and comes to rest where it was.</summary>
        /// <param name="strength">How far at most along each axis of the parent.</param>
        /// <param name="perSecond">Throws in a second.</param>
        public Tween TweenShake(float seconds, Vector3 strength, float perSecond = 10) => new ShakeTween(node, strength, perSecond, seconds);
    }

    extension(RectTransform rect)
    {
        public Tween TweenAnchored(Vector2 to, float seconds) =>
            new ValueTween<Vector2>(() => rect.AnchoredPosition, v => rect.AnchoredPosition = v, to, seconds, static (a, b, t) => a + ((b - a) * t), rect);
    }

    extension(CanvasGroup group)
    {
        public Tween TweenAlpha(float to, float seconds) => Tween.Number(() => group.Alpha, v => group.Alpha = v, to, seconds, group);
    }

    extension(Image image)
    {
        public Tween TweenFill(float to, float seconds) => Tween.Number(() => image.FillAmount, v => image.FillAmount = v, to, seconds, image);
    }

    extension(Material material)
    {
        public Tween TweenVector(string property, Vector4 to, float seconds)
        {
            int id = Material.PropertyId(property);
            return new ValueTween<Vector4>(() => material.GetVector(id), v => material.SetVector(id, v), to, seconds, static (a, b, t) => a + ((b - a) * t), material);
        }
    }

    private static ValueTween<Vector3> Place(Func<Vector3> get, Action<Vector3> set, Vector3 to, float seconds, Transform node) =>
        new(get, set, to, seconds, static (a, b, t) => a + ((b - a) * t), node);

    private static ValueTween<Quaternion> Turn(Func<Quaternion> get, Action<Quaternion> set, Quaternion to, float seconds, Transform node) =>
        new(get, set, to, seconds, Quaternion.Slerp, node);
}
