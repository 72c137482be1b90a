namespace BrixEngine;

/// <summary>The footprint with which an actor stands in the way of others.</summary>
public enum CollisionTypes
{
    Ring = 0,
    Rectangle = 1,
}
