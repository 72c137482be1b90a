namespace Stage;

/// <summary>A component that wants to know when colliders move into and out of a trigger. It stands on the object of the trigger or of what moves.</summary>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other);

    void OnTriggerExit(Collider other);
}
