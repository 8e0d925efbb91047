/*
 * Lays clip values over a node's own place, scale, turn and alpha. For each picture the Animator
 * calls Clear, then Set for each bound track, then Apply. Apply compares what the node holds with
 * what it wrote last: if they are equal the stored rest still counts, otherwise the present value
 * becomes the rest. Offsets, scales and turns are combined with the rest, while alpha replaces it.
 */
using System.Numerics;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Motion;

/// <summary>A node that clips move, and how it stood without them.</summary>
/// <remarks>Whatever others write to it meanwhile becomes its new rest, so that layouts and game code may go on placing it.</remarks>
internal sealed class AnimatedNode(Transform node)
{
    private CanvasGroup? _group;
    private Vector3 _restPlace;
    /// <summary>
    /// NaN equals nothing, so the first Apply takes the node's present value as its rest.
    /// </summary>
    private Vector3 _writtenPlace = new(float.NaN);
    private Vector3 _restScale;
    private Vector3 _writtenScale = new(float.NaN);
    private Quaternion _restTurn;
    private Quaternion _writtenTurn = new(float.NaN, 0, 0, 0);
    private float _restAlpha;
    private float _writtenAlpha = float.NaN;

    private Vector3 _offset;
    private float _scale;
    private float _turn;
    private float _alpha;
    /// <summary>
    /// Once set, these flags stay set, so a later clip without such a track still puts the node
    /// back to rest.
    /// </summary>
    private bool _isMoved;
    private bool _isScaled;
    private bool _isTurned;

    public Transform Node => node;

    /// <summary>Back to rest, until the next clip says otherwise.</summary>
    public void Clear()
    {
        _offset = default;
        _scale = 1;
        _turn = 0;
        _alpha = float.NaN;
    }

    public void Set(ClipProperty property, float value)
    {
        switch (property)
        {
            case ClipProperty.Alpha:
                _alpha = value;
                break;
            case ClipProperty.Scale:
                _scale = value;
                _isScaled = true;
                break;
            case ClipProperty.Turn:
                _turn = value;
                _isTurned = true;
                break;
            default:
                // OffsetX gives index 0, and the vector takes only 0 to 2.
                _offset[property - ClipProperty.OffsetX] = value;
                _isMoved = true;
                break;
        }
    }

    public void Apply()
    {
        if (!node)
        {
            return;
        }

        if (_isMoved && node is RectTransform rect)
        {
            // By its anchors, which hold before the first layout as well as after it.
            Vector3 now = new(rect.AnchoredPosition, 0);
            // With rest 100 and offset 10 it writes 110; finding 110 next time keeps 100, finding
            // 200 makes that the rest.
            _restPlace = now == _writtenPlace ? _restPlace : now;
            // Z stays 0 as in now; otherwise the two would never match and the offset would add up
            // with each call.
            _writtenPlace = _restPlace + (_offset with { Z = 0 });
            rect.MoveTo(new Vector2(_writtenPlace.X, _writtenPlace.Y));
        }
        else if (_isMoved)
        {
            Vector3 now = node.LocalPosition;
            _restPlace = now == _writtenPlace ? _restPlace : now;
            node.LocalPosition = _restPlace + _offset;
            _writtenPlace = node.LocalPosition;
        }

        if (_isScaled)
        {
            Vector3 now = node.LocalScale;
            _restScale = now == _writtenScale ? _restScale : now;
            node.LocalScale = _restScale * _scale;
            _writtenScale = node.LocalScale;
        }

        if (_isTurned)
        {
            Quaternion now = node.LocalRotation;
            _restTurn = now == _writtenTurn ? _restTurn : now;
            // Multiplied on the right, the turn goes about the node's own z axis.
            node.LocalRotation = _restTurn * Rotations.FromEuler(0, 0, _turn);
            _writtenTurn = node.LocalRotation;
        }

        ApplyAlpha();
    }

    private void ApplyAlpha()
    {
        if (!_group)
        {
            // A group is added only once a clip sets alpha; from then on NaN brings back the rest
            // alpha.
            if (float.IsNaN(_alpha) || node is not RectTransform)
            {
                return;
            }

            _group = node.SceneObject.GetOrAddComponent<CanvasGroup>();
        }

        float now = _group.Alpha;
        _restAlpha = now == _writtenAlpha ? _restAlpha : now;
        _group.Alpha = float.IsNaN(_alpha) ? _restAlpha : _alpha;
        _writtenAlpha = _group.Alpha;
    }
}
