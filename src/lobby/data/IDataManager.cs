/// <summary>The requests of one area of the HTTP API.</summary>
public interface IDataManager
{
    void Register();

    void Unregister();
}
