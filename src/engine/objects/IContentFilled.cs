namespace Tovan.Engine;

/// <summary>For components, records and data assets that work something out of their content: called each time a file or a clone has filled them.</summary>
public interface IContentFilled
{
    void OnFilled();
}
