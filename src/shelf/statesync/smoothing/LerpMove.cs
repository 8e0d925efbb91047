/*
 * Moves in a straight line at constant speed: MoveTo notes start, target and duration, and each
 * Update places the object by the share of time gone by. A _moveTime of 0 or less means that no
 * move is running.
 */
using System.Numerics;

namespace Tovan.StateSync;

/// <summary>A straight move to a place within a given time.</summary>
public sealed class LerpMove : Mover
{
    private Vector3 _moveStartPos;
    private Vector3 _moveTargetPos;
    private float _curMoveTime;
    private float _moveTime;

    public override void MoveTo(Vector3 target, float runTime)
    {
        _moveTime = runTime;
        _moveTargetPos = target;
        _moveStartPos = GetPosition();
        _curMoveTime = 0;
    }

    public override void Update(float dt)
    {
        if (_moveTime <= 0)
        {
            return;
        }

        _curMoveTime += dt;
        // Half a second into a move of 2 seconds gives 0.25, a quarter of the way.
        float fraction = _curMoveTime / _moveTime;
        if (_curMoveTime >= _moveTime)
        {
            _curMoveTime = _moveTime;
            _moveTime = 0;
            _onMoveStop?.Invoke();
            fraction = 1;
        }

        SetPosition(Vector3.Lerp(_moveStartPos, _moveTargetPos, Math.Clamp(fraction, 0, 1)));
    }

    public override void Clear()
    {
        _moveTime = 0;
        // Start and target both become the present place, so the object stays where it is.
        _moveTargetPos = _moveStartPos = GetPosition();
        _onMoveStop?.Invoke();
    }
}
