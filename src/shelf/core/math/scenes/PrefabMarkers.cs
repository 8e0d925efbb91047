using Tovan.Engine;

namespace ToDo;

// Templates carry these for their authors' tools. In the game they do nothing, but must be known when a template is read.

/// <summary>Marks where a tool adds children.</summary>
public sealed class AddChildToPrefab : Component;

/// <summary>Marks where a tool lists the components below.</summary>
public sealed class GetScriptFromPrefab : Component;

/// <summary>Marks where a tool rearranges children.</summary>
public sealed class OperationChildFromPrefab : Component;

/// <summary>Marks where a tool tries things out.</summary>
public sealed class TestPrefabTool : Component;
