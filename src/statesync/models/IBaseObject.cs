using Google.Protobuf;

namespace Tovan.StateSync;

/// <summary>What every model of a server message offers.</summary>
public interface IBaseObject
{
    int GetDataID();

    /// <summary>Loads the model from its message; a message of another class changes nothing.</summary>
    void From(IMessage? data);

    IMessage? GetPb();

    bool Check();
}
