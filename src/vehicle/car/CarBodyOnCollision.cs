using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Hands the first touch of everything that the body meets to one listener.</summary>
public sealed class CarBodyOnCollision : Component
{
    private Action<Contact>? _onEntered;

    public void SetFunc(Action<Contact> callback) => _onEntered = callback;

    public void RemoveFunc() => _onEntered = null;

    protected override void OnContactEntered(Contact contact) => _onEntered?.Invoke(contact);
}
